import { shortText } from '#core/errors/short-text.ts'
import { isUnclear, UNCLEAR } from '#core/errors/unclear.ts'
import { useToast } from '#ui/useToast.ts'
import { signInNeeded } from '#web/http/api-error.ts'

/** Says why something wasn't done, in the backend's own words where they are short. */
export function sayFailed(error: unknown, otherwise: string) {
  const { message } = Object(error) as Partial<Error>
  // The sign-in is on its way.
  if (message === signInNeeded().message) return
  useToast().show(isUnclear(error) ? UNCLEAR : shortText(message, otherwise), 'error')
}
