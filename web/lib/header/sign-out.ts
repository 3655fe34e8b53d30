/*
 * Ends the session on this device. The order matters: the token is read first, for the call to the
 * backend, then the stored traces are cleared, and the page is left last.
 */
import { sessionKeys } from '#core/storage/session.ts'
import { clearAvatarCache } from './avatar-cache.ts'

const { accessToken, refreshToken, oldToken, email, nickname, stealthMode } = sessionKeys
const { onboardingCompleted, onboardingNeeded, signedOut } = sessionKeys

/** Signs out here and with the backend, and leaves for the landing page. */
export async function signOut() {
  const { AuthUtils, AppConfig } = window
  const token = AuthUtils?.getStoredToken()
  if (token && AppConfig)
    // Nobody waits for the answer: the request outlives the page.
    fetch(`${AppConfig.API_BASE_URL}/api/auth/logout`, {
      method: 'POST',
      credentials: 'include',
      keepalive: true,
      headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
    }).catch(error => console.error('Logout API call failed:', error))
  // Runs whether or not the backend can be reached, so signing out works without a network too.
  AuthUtils?.setStoredToken(null)
  AuthUtils?.setRefreshToken(null)
  if (AuthUtils) AuthUtils.authed = false
  for (const key of [accessToken, refreshToken, oldToken, email, nickname]) localStorage.removeItem(key)
  for (const key of [stealthMode, onboardingCompleted, onboardingNeeded]) localStorage.removeItem(key)
  clearAvatarCache()
  // Set after the removals, as a mark that outlasts them and the clearing of the session storage.
  localStorage.setItem(signedOut, '1')
  sessionStorage.clear()
  // `replace` drops the current page from the history, and the time makes the address a new one at
  // each sign-out.
  location.replace(`${location.origin}/?logout=${Date.now()}`)
}
