import { endSession } from '#core/page/end-session.ts'
import { noteClock } from '#core/page/token-clock.ts'
import { claimWantedPlace } from '#core/page/wanted-place.ts'
import type { AuthTokenResponse } from '#core/records/auth.ts'
import { userIdOf } from '#core/session/claims.ts'
import { registrationKeys } from '#core/storage/registration.ts'
import { sessionKeys } from '#core/storage/session.ts'

const { accessToken, refreshToken, signedOut } = sessionKeys

/** Every way of signing in ends here: the session is in place when it returns. */
export function startSession({ access_token, refresh_token }: AuthTokenResponse): void {
  if (!access_token) throw new Error('A session needs an access token')
  // The session of whoever was here before may have run out without an end: nothing of it is for the next person.
  const before = userIdOf(localStorage.getItem(accessToken))
  if (before !== null && before !== userIdOf(access_token)) endSession('refused')

  noteClock(access_token)
  claimWantedPlace(userIdOf(access_token))
  localStorage.removeItem(signedOut)
  // Somebody may have signed up here and stopped: that birthday is not for whoever signs in now.
  localStorage.removeItem(registrationKeys.birthday)
  localStorage.setItem(accessToken, access_token)
  if (refresh_token) localStorage.setItem(refreshToken, refresh_token)

  const { AuthUtils, ProfileCache, ApiUtils } = window
  AuthUtils?.setStoredToken(access_token)
  if (AuthUtils) AuthUtils.authed = true
  ProfileCache?.resetRedirectFlag()
  ProfileCache?.clearCache()
  ApiUtils?.resetRedirectFlag()
  window.__luTokensChanged?.()
  window.dispatchEvent(new CustomEvent('lu:login-success'))
}
