import { forgetPerson } from '#core/page/forget-person.ts'
import { tellSessionEnded, tellSessionEnds } from '#core/page/session-end.ts'
import { sessionKeys, tabKeys } from '#core/storage/session.ts'
import { checkAuth } from './check-auth.ts'
import { clearNativeTokens } from './native-tokens.ts'

/**
 * How it came to the end: the person signed out, the access token ran out and brought no new one, or the backend has
 * ended the session. Only then does the backend's cookie stand for nothing any more.
 */
export type Cause = 'sign-out' | 'expiry' | 'backend'
interface Ending {
  cause: Cause
  accessToken: string | null
}

/** In this order, all in one turn: nothing of a new session can come in between. */
const steps: Record<string, (ending: Ending) => unknown> = {
  'leave the subjects': ({ accessToken }) => tellSessionEnds(accessToken),
  // Otherwise the next start would take the session up again from the cookie. The session module sees to it that the
  // backend ends that, too. Before the tokens go: other tabs hear of them, and look for this.
  'note the sign-out': ({ cause }) => cause !== 'backend' && localStorage.setItem(sessionKeys.signedOut, '1'),
  'forget the person': () => forgetPerson(),
  // Never when the backend ended the session: that may happen during a cold start, where clearing this storage
  // crashes the web view of an iPhone.
  'clear the tab': ({ cause }) => cause === 'sign-out' && clearTab(),
  'clear the copies on the phone': () => clearNativeTokens(),
  'sign the shared modules out': () => {
    const auth = window.AuthUtils
    auth?.setStoredToken(null)
    auth?.setRefreshToken?.(null)
    if (auth) auth.authed = false
  },
  'close the connection': () => {
    const socket = window.GlobalSocketManager?.socket
    if (!socket) return
    // Events that still wait would otherwise go out under the next person's name.
    socket.sendBuffer = []
    socket.disconnect()
  },
  // They speak of the person's affairs, and several wait in line. Where the modules have removed the token already,
  // what they say next takes the place of all of them.
  'take the notices away': ({ accessToken }) => accessToken && window.ToastUtils?.clear?.(),
  'tell everybody': () => {
    checkAuth()
    tellSessionEnded()
  },
}

/** Ends the session on this device, however it came to its end. A step that fails doesn't keep the others from running. */
export function endSession(cause: Cause): void {
  const ending = { cause, accessToken: localStorage.getItem(sessionKeys.accessToken) }
  for (const [name, step] of Object.entries(steps)) void attempt(name, () => step(ending))
}

/** The links that this run has followed mustn't lead the next person anywhere. */
export function clearTab() {
  const links = sessionStorage.getItem(tabKeys.linksFollowed)
  sessionStorage.clear()
  if (links) sessionStorage.setItem(tabKeys.linksFollowed, links)
}

async function attempt(name: string, run: () => unknown) {
  try {
    await run()
  } catch (error) {
    console.warn(`[Session] ${name}:`, error)
  }
}
