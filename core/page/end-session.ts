import { userIdOf } from '../session/claims.ts'
import { chatTabKeys } from '../storage/chat.ts'
import { sessionKeys, tabKeys } from '../storage/session.ts'
import { clearTab } from './clear-tab.ts'
import { forgetPerson } from './forget-person.ts'
import { forgetUnsent } from './forget-unsent.ts'
import { tellSessionEnded, tellSessionEnds } from './session-end.ts'

/**
 * Why a session ends: the person wants to leave, and nobody after them finds what they had written; it has run out; the
 * backend has refused it, or somebody else signs in; the backend has confirmed its end, and the page stays; or another
 * tab has ended it, or lost it.
 */
export type Why = 'wished' | 'expired' | 'refused' | 'confirmed' | 'elsewhere' | 'lost-elsewhere'

interface Ending {
  why: Why
  token: string | null
  /** Entries of the tab's storage that outlive it. */
  kept: readonly string[]
}

/** In this order, all in one turn: nothing of a new session can come in between. */
const steps: Record<string, (ending: Ending) => unknown> = {
  // Another tab has spoken in the person's name already. A call that this one holds is still to be ended.
  'leave the subjects': ({ why, token }) => tellSessionEnds(why.endsWith('elsewhere') ? null : token),
  'take along what was written'({ why, token }) {
    const person = userIdOf(token)
    if (why === 'wished' && person !== null) forgetUnsent(Number(person))
  },
  // Otherwise the next start would take the session up again from the cookie. Before the tokens go: other tabs hear of
  // them, and look for this.
  'note the sign-out'({ why }) {
    if (why === 'wished' || why === 'expired') localStorage.setItem(sessionKeys.signedOut, '1')
    // One that the backend hasn't heard of would be told later, and end the session that comes next.
    if (why === 'confirmed') localStorage.removeItem(sessionKeys.signedOut)
  },
  'forget the person'() {
    forgetPerson()
    if (window.AuthUtils) window.AuthUtils.authed = false
  },
  'clear the tab'({ why, kept }) {
    // Their names say whose they are. Whoever was signed out by force finds them again.
    const drafts = Object.keys(sessionStorage).filter(key => key.startsWith(chatTabKeys.siteDrafts))
    const isForced = ['expired', 'refused', 'lost-elsewhere'].includes(why)
    if (why === 'confirmed') for (const key of drafts) sessionStorage.removeItem(key)
    // Clearing everything while the app mounts after a cold start crashes the web view of an iPhone.
    else if (window.__LU_MOBILE_SPA__ && isForced) sessionStorage.removeItem(tabKeys.draftToken)
    else clearTab([...kept, tabKeys.linksFollowed, ...(isForced ? drafts : [])])
  },
  // Not awaited: the way to the sign-in must not hang on them.
  'clear the copies on the phone': () => window.__luClearNativeTokens?.(),
  'close the connection'() {
    const socket = window.GlobalSocketManager?.socket
    if (!socket) return
    // Events that still wait would otherwise go out under the next person's name.
    socket.sendBuffer = []
    socket.disconnect()
  },
  // They speak of the person's affairs, and several wait in line. Where nobody was signed in any more, they say why.
  'take the notices away': ({ token }) => token && window.ToastUtils?.clear?.(),
  'tell everybody': tellSessionEnded,
}

/**
 * Ends the session in this window, however it came to its end: every way out of app and site leads through here, and says
 * only why and, after this, where to. A step that fails doesn't keep the others from running.
 */
export function endSession(why: Why, kept: readonly string[] = []) {
  const ending = { why, token: localStorage.getItem(sessionKeys.accessToken), kept }
  for (const [name, step] of Object.entries(steps)) void attempt(name, () => step(ending))
}

async function attempt(name: string, run: () => unknown) {
  try {
    await run()
  } catch (error) {
    console.warn(`[Session] ${name}:`, error)
  }
}
