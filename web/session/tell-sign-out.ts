import { atSessionEnd, beforeSessionEnd } from '#core/page/session-end.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { apiBase } from '../http/api-base.ts'
import { isInFrame } from '../realtime/frame.ts'
import { askForSignOut } from './api.ts'
import { hasProviderBegun } from './provider-mark.ts'
import { isVerdict } from './renew.ts'
import { storedToken } from './tokens.ts'

const { signedOut, oauthStateExpiry } = sessionKeys

/** A provider's sign-in sets the new cookie before its tokens arrive here: that one mustn't be ended. */
const isSigningIn = () =>
  location.pathname.includes('/oauth-callback') ||
  hasProviderBegun() ||
  Date.now() <= Number(localStorage.getItem(oauthStateExpiry))

const isUntold = () => localStorage.getItem(signedOut) === '1' && !storedToken()

/** The request that is on its way. */
let asking: AbortController | undefined

/** Ends the session at the backend, too, unless it has heard of the sign-out. */
async function tell(accessToken: string | null = null) {
  if (asking || !isUntold()) return
  const mine = new AbortController()
  asking = mine
  const reply = await askForSignOut(apiBase('local'), accessToken, mine.signal).catch(() => null)
  if (asking !== mine) return
  asking = undefined
  if (reply && isVerdict(reply) && isUntold()) localStorage.setItem(signedOut, 'told')
}

/** The answer would take the cookie away, which belongs to somebody new by then. */
export function stopTelling() {
  asking?.abort()
  asking = undefined
}

/**
 * Tells the backend of every sign-out, in the app and on the site. Without an answer, the cookie goes on standing for
 * the session: so it is told again by the cookie alone, when the network is back and at every start.
 */
export function tellSignOuts() {
  if (isInFrame()) return
  let accessToken: string | null = null
  beforeSessionEnd(token => {
    accessToken = token
  })
  atSessionEnd(() => {
    void tell(accessToken)
    accessToken = null
  })
  const tellAgain = () => isSigningIn() || tell()
  for (const event of ['online', 'lu:network-online'] as const) window.addEventListener(event, tellAgain)
  window.addEventListener('lu:login-success', stopTelling)
  void tellAgain()
}
