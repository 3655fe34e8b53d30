import { clearTab } from '#core/page/clear-tab.ts'
import { forgetPerson } from '#core/page/forget-person.ts'
import { noteClock } from '#core/page/token-clock.ts'
import { claimWantedPlace } from '#core/page/wanted-place.ts'
import { userIdOf } from '#core/session/claims.ts'
import { chatTabKeys } from '#core/storage/chat.ts'
import { sessionKeys, tabKeys } from '#core/storage/session.ts'
import { forgetProviderBegan } from './provider-mark.ts'
import { keepToken, samePerson, storedToken } from './tokens.ts'

const { accessToken, refreshToken } = sessionKeys

/** Takes the session away from this browser, with all that it remembers of the person. The backend isn't told. */
export function dropSession() {
  forgetPerson()
  keepToken(accessToken, null)
  keepToken(refreshToken, null)
  if (window.AuthUtils) window.AuthUtils.authed = false
}

/** Puts a new session in the place of whatever this browser holds: nothing of the last person is for the next one. */
export function startSession(token: string, refresh?: string | null) {
  const before = storedToken()
  forgetPerson([accessToken, refreshToken])
  clearTab([chatTabKeys.siteDrafts + userIdOf(token), tabKeys.wantedPlace])
  claimWantedPlace(userIdOf(token))
  noteClock(token)
  keepToken(accessToken, token)
  // With somebody else's refresh token, the session would go on as theirs.
  if (refresh || !samePerson(before, token)) keepToken(refreshToken, refresh)
  forgetProviderBegan()
  if (window.AuthUtils) window.AuthUtils.authed = true
  window.ProfileCache?.resetRedirectFlag()
  window.ProfileCache?.clearCache()
  window.ApiUtils?.resetRedirectFlag()
}
