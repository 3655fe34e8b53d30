import type { ApiErrorShape } from '#core/globals/session.ts'
import { clearTab } from '#core/page/clear-tab.ts'
import type { RegistrationRequest } from '#core/records/auth.ts'
import { openAccount } from '#core/signup/own-account.ts'
import { registrationKeys, registrationTabKeys } from '#core/storage/registration.ts'
import { sessionKeys, tabKeys } from '#core/storage/session.ts'
import { sendRegistration } from '#web/registration/api.ts'
import { buildRegisterError } from '#web/registration/register-error.ts'
import { sendSignIn } from '#web/session/api.ts'
import { dropSession, startSession } from '#web/session/start-session.ts'
import { whoIsHere } from '#web/session/tokens.ts'

/**
 * Opens an account and signs its owner in, on a browser that somebody else may have used. Returns the page of the next
 * step, and throws what went wrong, in words. `newCaptcha` gives another token, since each is good for one request.
 */
export async function join(request: RegistrationRequest, newCaptcha: () => Promise<string | null>) {
  const { email, password } = request
  const person = whoIsHere()
  const opened = await openAccount(
    email,
    () => sendRegistration(request),
    async () => {
      const reply = await sendSignIn({ email, password }, await newCaptcha())
      return reply.access_token ? reply : undefined
    },
  ).catch((error: ApiErrorShape) => {
    const isBrowserTalk = error instanceof TypeError || error instanceof SyntaxError
    const text = isBrowserTalk ? '' : error.message
    throw new Error(buildRegisterError(error.status, error.rawDetail ?? error.detail, text), { cause: error })
  })
  if (whoIsHere() !== person)
    throw new Error('Your account is there, but somebody else has signed in here meanwhile.')
  dropSession()
  clearTab([tabKeys.wantedPlace])
  if (opened?.access_token) startSession(opened.access_token)
  sessionStorage.setItem(registrationTabKeys.newNickname, request.nickname)
  sessionStorage.setItem(registrationTabKeys.newEmail, request.email)
  sessionStorage.setItem(registrationTabKeys.justRegistered, 'true')
  localStorage.setItem(sessionKeys.onboardingNeeded, '1')
  localStorage.setItem(registrationKeys.birthday, request.birthday)
  return opened ? 'phone-binding-verification' : 'verify-email'
}
