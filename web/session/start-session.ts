import { noteClock } from '#core/session/claims.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { keepToken, samePerson, storedToken } from './tokens.ts'

const { accessToken, refreshToken, oldToken, email, nickname } = sessionKeys
const { headerAvatar, stealthMode, onboardingCompleted, onboardingNeeded } = sessionKeys

/** Signs out here, without telling the backend. */
export function dropSession() {
  for (const key of [oldToken, email, nickname]) localStorage.removeItem(key)
  keepToken(accessToken, null)
  keepToken(refreshToken, null)
  if (window.AuthUtils) window.AuthUtils.authed = false
}

/** Takes away what this browser remembers of a person besides the session. */
export function forgetPerson() {
  for (const key of [oldToken, email, nickname, headerAvatar, stealthMode]) localStorage.removeItem(key)
  for (const key of [onboardingCompleted, onboardingNeeded]) localStorage.removeItem(key)
}

/** Puts a new session in the place of whatever this browser holds: nothing of the last person is for the next one. */
export function startSession(token: string, refresh?: string | null) {
  const before = storedToken()
  // The profile tells how far the next one has come.
  forgetPerson()
  sessionStorage.clear()
  noteClock(token)
  keepToken(accessToken, token)
  // With somebody else's refresh token, the session would go on as theirs.
  if (refresh || !samePerson(before, token)) keepToken(refreshToken, refresh)
  if (window.AuthUtils) window.AuthUtils.authed = true
  window.ProfileCache?.resetRedirectFlag()
  window.ProfileCache?.clearCache()
  window.ApiUtils?.resetRedirectFlag()
}
