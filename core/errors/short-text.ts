import { isMachineTalk } from './machine-words.ts'

/** Longest text of the backend that a toast shows. */
const LIMIT = 100

/** What `ApiUtils` says when the backend has said nothing. */
const NOTHING = 'Request failed'

/** The backend's own words where they are short enough to be shown, else the given line. */
export const shortText = (words: unknown, otherwise: string, limit = LIMIT): string =>
  typeof words === 'string' &&
  words.trim() &&
  words.length <= limit &&
  words !== NOTHING &&
  !isMachineTalk(words)
    ? words
    : otherwise
