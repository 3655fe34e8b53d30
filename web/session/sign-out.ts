import { tellSessionEnded, tellSessionEnds } from '#core/page/session-end.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { dropSession } from './start-session.ts'
import { storedToken } from './tokens.ts'

/** Signs out here, which the backend is told of, and leaves for the landing page. */
export function signOut() {
  tellSessionEnds(storedToken())
  // Before the tokens go: other tabs hear of them, and look for this.
  localStorage.setItem(sessionKeys.signedOut, '1')
  dropSession()
  sessionStorage.clear()
  tellSessionEnded()
  location.replace(`${location.origin}/?logout=${Date.now()}`)
}
