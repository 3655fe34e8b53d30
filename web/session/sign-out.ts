import { tellSessionEnded, tellSessionEnds } from '#core/page/session-end.ts'
import { forgetUnsent } from '#core/page/unsent-messages.ts'
import { userIdOf } from '#core/session/claims.ts'
import { LEFT_LIVE_DRAFT } from '#core/storage/live.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { dropSession } from './start-session.ts'
import { storedToken } from './tokens.ts'

/**
 * Signs out here, which the backend is told of, and leaves for the landing page or another one. `isWished`: the person
 * wants to leave, and nobody after them finds what they had written. Otherwise that waits for them.
 */
export function signOut(isWished = true, leaveFor = `/?logout=${Date.now()}`) {
  const token = storedToken()
  tellSessionEnds(token)
  if (isWished) {
    forgetUnsent(Number(userIdOf(token)))
    localStorage.removeItem(LEFT_LIVE_DRAFT + userIdOf(token))
  }
  // Before the tokens go: other tabs hear of them, and look for this.
  localStorage.setItem(sessionKeys.signedOut, '1')
  dropSession()
  sessionStorage.clear()
  tellSessionEnded()
  location.replace(location.origin + leaveFor)
}
