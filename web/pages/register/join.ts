import { isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { AuthTokenResponse, RegistrationRequest } from '#core/records/auth.ts'
import { registrationKeys, registrationTabKeys } from '#core/storage/registration.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { sendRegistration } from '#web/registration/api.ts'
import { buildRegisterError } from '#web/registration/register-error.ts'
import { sendSignIn } from '#web/session/api.ts'
import { recordOf } from '#web/session/sign-in-texts.ts'
import { dropSession, startSession } from '#web/session/start-session.ts'

/** A token of the captcha is good for one request. */
type NewCaptcha = () => Promise<string | null>

/** The address whose registration was left without an answer: its account may be there all the same. */
let unanswered = ''

interface Opened extends AuthTokenResponse {
  /** Nobody can sign in to it before its address is confirmed. */
  isUnconfirmed?: boolean
}

async function openAccount(request: RegistrationRequest, newCaptcha: NewCaptcha): Promise<Opened> {
  try {
    return await sendRegistration(request)
  } catch (error) {
    const isTaken = (error as ApiErrorShape).status === 409
    const own = isTaken && unanswered === request.email && (await signInTo(request, newCaptcha))
    if (own) return own
    if (isUnclear(error)) unanswered = request.email
    throw error
  }
}

/** The session of an account that the first try has opened. Nothing when it is another one: the password tells. */
async function signInTo(
  { email, password }: RegistrationRequest,
  newCaptcha: NewCaptcha,
): Promise<Opened | undefined> {
  try {
    const reply = await sendSignIn({ email, password }, await newCaptcha())
    return reply.access_token ? reply : undefined
  } catch (error) {
    if (isUnclear(error)) throw error
    const code = recordOf((error as ApiErrorShape).detail).error
    return code === 'email_not_verified' ? { isUnconfirmed: true } : undefined
  }
}

/**
 * Opens an account and signs its owner in, on a browser that somebody else may have used. Returns the page of the next
 * step, and throws what went wrong, in words.
 */
export async function join(request: RegistrationRequest, newCaptcha: NewCaptcha) {
  const { access_token, isUnconfirmed } = await openAccount(request, newCaptcha).catch(
    (error: ApiErrorShape) => {
      const isBrowserTalk = error instanceof TypeError || error instanceof SyntaxError
      const text = isBrowserTalk ? '' : error.message
      throw new Error(buildRegisterError(error.status, error.rawDetail ?? error.detail, text), {
        cause: error,
      })
    },
  )
  dropSession()
  sessionStorage.clear()
  if (access_token) startSession(access_token)
  sessionStorage.setItem(registrationTabKeys.newNickname, request.nickname)
  sessionStorage.setItem(registrationTabKeys.newEmail, request.email)
  sessionStorage.setItem(registrationTabKeys.justRegistered, 'true')
  localStorage.setItem(sessionKeys.onboardingNeeded, '1')
  localStorage.setItem(registrationKeys.birthday, request.birthday)
  return isUnconfirmed ? 'verify-email' : 'phone-binding-verification'
}
