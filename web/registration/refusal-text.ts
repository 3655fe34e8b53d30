import { isMachineTalk } from '#core/errors/machine-words.ts'

/** A text of the backend that a page can show, 1 to 100 characters long. */
export const isShort = (text: unknown): text is string =>
  typeof text === 'string' && !!text && text.length <= 100

/** What people are told of a failed request: the words that came with it, unless a machine said them. */
export function refusalText(error: unknown, otherwise: string): string {
  const { message } = Object(error) as { message?: unknown }
  const isTelling = isShort(message) && !message.includes('[object') && !isMachineTalk(message)
  return isTelling && !(error instanceof TypeError || error instanceof SyntaxError) ? message : otherwise
}
