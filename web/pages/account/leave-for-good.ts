import { useToast } from '#ui/useToast.ts'
import { signOut } from '#web/session/sign-out.ts'
import { failureText } from '#web/settings/ask.ts'

/** Milliseconds in which the last words can be read. */
const READ = 2000

/** Sends what closes the account, says so and signs out. Until then, nobody is told of a session that ended. */
export async function leaveForGood(send: () => Promise<unknown>, lastWords: string) {
  const shared = window.ApiUtils!
  shared._isLeaving = true
  try {
    await send()
  } catch (error) {
    shared._isLeaving = false
    // It had ended before.
    if (!failureText(error, 'refused')) shared._handleAuthFailure()
    throw error
  }
  // Not behind others that still wait: there is no time for them.
  useToast().showOnce(lastWords, 'success', READ)
  setTimeout(signOut, READ)
}
