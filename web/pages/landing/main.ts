import { dropSession } from '#web/session/start-session.ts'
import './style.css'

/** A sign-out ends here: whatever a page has still written on its way out goes, too. */
function finishSignOut() {
  dropSession()
  sessionStorage.clear()
  history.replaceState(null, '', '/')
}

if (new URLSearchParams(location.search).has('logout')) finishSignOut()
void window.HeaderComponent?.ensureLoaded()
