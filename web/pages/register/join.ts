import type { ApiErrorShape } from '#core/globals/session.ts'
import type { RegistrationRequest } from '#core/records/auth.ts'
import { registrationKeys, registrationTabKeys } from '#core/storage/registration.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { sendRegistration } from '#web/registration/api.ts'
import { buildRegisterError } from '#web/registration/register-error.ts'
import { dropSession, startSession } from '#web/session/start-session.ts'

/** Opens an account and signs its owner in, on a browser that somebody else may have used. Throws what went wrong, in words. */
export async function join(request: RegistrationRequest): Promise<void> {
  const { access_token } = await sendRegistration(request).catch((error: ApiErrorShape) => {
    const text = error instanceof TypeError ? '' : error.message
    throw new Error(buildRegisterError(error.status, error.rawDetail ?? error.detail, text), { cause: error })
  })
  dropSession()
  sessionStorage.clear()
  if (access_token) startSession(access_token)
  sessionStorage.setItem(registrationTabKeys.newNickname, request.nickname)
  sessionStorage.setItem(registrationTabKeys.newEmail, request.email)
  sessionStorage.setItem(registrationTabKeys.justRegistered, 'true')
  localStorage.setItem(sessionKeys.onboardingNeeded, '1')
  localStorage.setItem(registrationKeys.birthday, request.birthday)
}
