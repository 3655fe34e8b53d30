import { sessionKeys } from '#core/storage/session.ts'
import { dropSession, forgetPerson } from '#web/session/start-session.ts'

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
  dropSession()
  forgetPerson()
  localStorage.setItem(sessionKeys.signedOut, '1')
  sessionStorage.clear()
  location.replace(`${location.origin}/?logout=${Date.now()}`)
}
