import { failureText } from '#core/errors/unclear.ts'
import { useToast } from '#ui/useToast.ts'
import { signInNeeded } from '#web/http/api-error.ts'

/** Says why something wasn't done, unless the sign-in is on its way. */
export function sayFailed(error: unknown, otherwise: string) {
  if (Object(error).message !== signInNeeded().message)
    useToast().show(failureText(error, otherwise), 'error')
}
