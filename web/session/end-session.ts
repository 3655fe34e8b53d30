import { tellSessionEnded, tellSessionEnds } from '#core/page/session-end.ts'
import { forgetUnsent } from '#core/page/unsent-messages.ts'
import { userIdOf } from '#core/session/claims.ts'
import { chatTabKeys } from '#core/storage/chat.ts'
import { LEFT_LIVE_DRAFT } from '#core/storage/live.ts'
import { sessionKeys, tabKeys } from '#core/storage/session.ts'
import { dropSession } from './start-session.ts'
import { storedToken } from './tokens.ts'

/**
 * Why a session ends: the person wants to leave, and nobody after them finds what they had written; it has run out; the
 * backend has refused it, or confirmed its end; or another tab has ended it, or lost it.
 */
export type Why = 'wished' | 'expired' | 'refused' | 'confirmed' | 'elsewhere' | 'lost-elsewhere'

/**
 * Ends the session in this window: every way out leads through here, and says only why and, after this, where to.
 * `kept` are entries of the tab's storage that outlive it.
 */
export function endSession(why: Why, kept: readonly string[] = []) {
  const token = storedToken()
  const userId = userIdOf(token)
  // In the app, its own part of the end tells the subjects. The other tab has told them in the person's name.
  if (!window.__LU_MOBILE_SPA__ && why !== 'elsewhere' && why !== 'lost-elsewhere') tellSessionEnds(token)
  if (why === 'wished') {
    forgetUnsent(Number(userId))
    localStorage.removeItem(LEFT_LIVE_DRAFT + userId)
  }
  // Before the tokens go: other tabs hear of them, and look for this.
  if (why === 'wished' || why === 'expired') localStorage.setItem(sessionKeys.signedOut, '1')
  // An earlier sign-out that the backend hasn't heard of would be told later, and end the session that comes next.
  if (why === 'confirmed') localStorage.removeItem(sessionKeys.signedOut)
  dropSession()
  // Their names say whose they are; the token may be gone already, taken away by another tab.
  const drafts = Object.keys(sessionStorage).filter(key => key.startsWith(chatTabKeys.siteDrafts))
  // A sign-in on another device ends the session here: whoever comes back finds what they had begun to write.
  const isForced = why === 'expired' || why === 'refused' || why === 'lost-elsewhere'
  if (!isForced) for (const key of drafts) sessionStorage.removeItem(key)
  // The tab stays on its page then, and goes on with what it holds of nobody.
  if (why !== 'confirmed') clearTab(isForced ? [...kept, ...drafts] : kept)
  // The app tells everybody itself, and clears the phone's stores. Not awaited: the way to the sign-in must not hang on
  // them.
  if (why === 'refused' && window.__luClearNativeTokens) void window.__luClearNativeTokens()
  else tellSessionEnded()
}

function clearTab(kept: readonly string[]) {
  // Clearing everything while the app mounts after a cold start crashes the web view of an iPhone.
  if (window.__LU_MOBILE_SPA__) return sessionStorage.removeItem(tabKeys.draftToken)
  const values = kept.map(key => [key, sessionStorage.getItem(key)] as const)
  sessionStorage.clear()
  for (const [key, value] of values) if (value !== null) sessionStorage.setItem(key, value)
}
