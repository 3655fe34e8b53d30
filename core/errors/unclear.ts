import type { ApiErrorShape } from '../globals/session.ts'
import { shortText } from './short-text.ts'

export const UNCLEAR = 'No answer yet, so it may have gone through. Check before you try again.'

/** Answers of a gateway that has lost patience with the service behind it. */
const GIVEN_UP = [408, 502, 504]

/** Whether a request may have done its work though it failed: its answer is late or got lost. */
export function isUnclear(error: unknown): boolean {
  // A lost connection, or an answer that was cut off.
  if (error instanceof TypeError || error instanceof SyntaxError) return true
  const { isTimeout, status } = Object(error) as Partial<ApiErrorShape>
  return isTimeout === true || GIVEN_UP.includes(status!)
}

/** Whether the service has decided, be it with a yes whose body can't be read. All else may go better the next time. */
export function isDecided(error: unknown): boolean {
  const { status = 0 } = Object(error) as Partial<ApiErrorShape>
  return error instanceof SyntaxError || (status >= 400 && status < 500 && ![401, 408, 429].includes(status))
}

/** The given line about something that didn't end well. What may have worked is never told as failed. */
export const unclearOr = (error: unknown, line: string): string => (isUnclear(error) ? UNCLEAR : line)

/**
 * One line about something that a person did and that didn't end well: words for people that came with the error where
 * they are short enough, else the given line, with the same exception.
 */
export function failureText(error: unknown, otherwise: string, limit?: number): string {
  const { rawDetail, detail, message } = Object(error) as Partial<ApiErrorShape>
  return unclearOr(error, shortText(rawDetail ?? detail ?? message, otherwise, limit))
}
