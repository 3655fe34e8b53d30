import { sessionKeys } from '#core/storage/session.ts'
import './style.css'

/** A sign-out ends here: whatever a page has still written on its way out goes, too. */
function finishSignOut() {
  window.AuthUtils?.setStoredToken(null)
  if (window.AuthUtils) window.AuthUtils.authed = false
  const { accessToken, oldToken, email, nickname } = sessionKeys
  for (const key of [accessToken, oldToken, email, nickname]) localStorage.removeItem(key)
  sessionStorage.clear()
  history.replaceState(null, '', '/')
}

if (new URLSearchParams(location.search).has('logout')) finishSignOut()
void window.HeaderComponent?.ensureLoaded()
