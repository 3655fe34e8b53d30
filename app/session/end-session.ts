import { sessionKeys, tabKeys } from '#core/storage/session.ts'
import { checkAuth } from './check-auth.ts'
import { clearNativeTokens } from './native-tokens.ts'

/**
 * What a subject does when a session ends: the default export of `app/<subject>/session-end.ts`. These files are
 * part of the app's first script, so they fetch whatever is big.
 */
export interface SessionEnd {
  /** Comes first, while the connection stands. Gets the access token, which is erased right after. Nobody waits. */
  leave?: (accessToken: string | null) => unknown
  /** Clears what the subject keeps for the person. */
  forget?: () => unknown
}
const subjects = Object.entries(
  import.meta.glob<SessionEnd>('../*/session-end.ts', { eager: true, import: 'default' }),
)

interface Ending {
  accessToken: string | null
  /** The person signed out; otherwise the backend ended the session. */
  byHand: boolean
}

/** What local storage holds of the person. */
const personal = [
  'accessToken',
  'refreshToken',
  'oldToken',
  'email',
  'nickname',
  'stealthMode',
  'onboardingCompleted',
  'dismissedTips',
  'unsentTips',
] as const

/** In this order, all in one turn: nothing of a new session can come in between. */
const steps: Record<string, (ending: Ending) => unknown> = {
  'leave the subjects': ({ accessToken }) => {
    for (const [file, subject] of subjects) attempt(file, () => subject.leave?.(accessToken))
  },
  'end the session at the backend': ending => ending.byHand && endAtBackend(ending.accessToken),
  'forget the person': ({ byHand }) => {
    for (const name of personal) localStorage.removeItem(sessionKeys[name])
    // Otherwise the next start would take the session up again from the backend's cookie.
    if (byHand) localStorage.setItem(sessionKeys.signedOut, '1')
  },
  // Never when the backend ended the session: that may happen during a cold start, where clearing this storage
  // crashes the web view of an iPhone.
  'clear the tab': ({ byHand }) => byHand && clearTab(),
  'clear the copies on the phone': () => clearNativeTokens(),
  'sign the shared modules out': () => {
    const auth = window.AuthUtils
    auth?.setStoredToken(null)
    auth?.setRefreshToken?.(null)
    if (auth) auth.authed = false
  },
  'clear the profile': () => window.ProfileCache?.clearCache(),
  'clear the subjects': () => {
    for (const [file, subject] of subjects) attempt(file, () => subject.forget?.())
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
    window.dispatchEvent(new CustomEvent('lu:logout'))
  },
}

/** Ends the session on this device, however it came to its end. A step that fails doesn't keep the others from running. */
export function endSession({ byHand }: { byHand: boolean }): void {
  const ending = { byHand, accessToken: localStorage.getItem(sessionKeys.accessToken) }
  for (const [name, step] of Object.entries(steps)) attempt(name, () => step(ending))
}

/** The links that this run has followed mustn't lead the next person anywhere. */
function clearTab() {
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

function endAtBackend(accessToken: string | null) {
  if (!accessToken) return
  // Past the shared helper: a sign-out without network is not to be sent later, when somebody else is signed in.
  return fetch(`${window.AppConfig?.API_BASE_URL ?? ''}/api/auth/logout`, {
    method: 'POST',
    credentials: 'include',
    keepalive: true,
    headers: { Authorization: `Bearer ${accessToken}` },
  })
}
