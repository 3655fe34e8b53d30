import { atSessionEnd, tellSessionEnded } from '#core/page/session-end.ts'
import { userIdOf } from '#core/session/claims.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { router } from '../boot/router.ts'
import { wayBackCleared } from '../boot/way-back.ts'
import { connect } from '../realtime/bridge.ts'
import { checkAuth, hasSession } from './check-auth.ts'
import { type Cause, clearTab, endSession } from './end-session.ts'
import { clearNativeTokens, copyTokensToPhone } from './native-tokens.ts'
import { whoIsHere } from './who-is-here.ts'

/** Milliseconds in which this tab hears by itself what has ended a session in another one. */
const OWN_END = 1000

/** Ties the session of the shared modules to the app's: whatever they do to it, the app follows. */
export function followSession() {
  // Called by the modules when the backend refuses the session. They remove the stored tokens themselves, say why
  // and lead to the sign-in.
  window.__luClearNativeTokens = () => {
    endSession('backend')
    return clearNativeTokens()
  }
  /** Whose things this tab shows. */
  let shown = whoIsHere()
  window.__luTokensChanged = () => {
    // The backend's cookie may have brought a session back.
    shown ??= whoIsHere()
    checkAuth()
    void copyTokensToPhone()
  }
  window.addEventListener('lu:login-success', () => {
    checkAuth()
    void connect()
  })
  // Where the backend has ended the session, the modules have removed the tokens by now.
  window.addEventListener('lu:token-expired', () => leave(hasSession() ? 'expiry' : 'backend'))

  const look = () => {
    shown = whoIsHere()
  }
  window.addEventListener('lu:login-success', look)
  atSessionEnd(look)
  // Another tab signed out, or somebody in. Whatever this one shows and does is still the last person's, and would go
  // on under the new name.
  window.addEventListener('storage', ({ key, oldValue, newValue }) => {
    if (key !== sessionKeys.accessToken) return
    const before = shown ?? userIdOf(oldValue)
    const now = userIdOf(newValue)
    if (before === now) return
    if (before === null) return void join()
    if (now !== null) return void startOver()
    if (!navigator.onLine) return leave('backend')
    // A session that the backend ended is told to every tab, and each says why.
    setTimeout(() => {
      if (shown === before) void startOver()
    }, OWN_END)
  })
}

function leave(cause: Cause) {
  endSession(cause)
  void router.push('/login')
}

/** Begins anew for whoever is signed in now, if anybody: not where the last person was. */
async function startOver() {
  clearTab()
  tellSessionEnded()
  await wayBackCleared()
  location.reload()
}

/** Somebody signed in in another tab, and this one shows nobody's things yet. */
async function join() {
  window.ApiUtils?.resetRedirectFlag()
  window.ProfileCache?.resetRedirectFlag()
  window.ProfileCache?.clearCache()
  if (window.AuthUtils) window.AuthUtils.authed = true
  window.dispatchEvent(new CustomEvent('lu:login-success'))
  // Whoever reads the terms, or fills in a form, stays there.
  const isWaiting = () => ['welcome', 'login', 'verify-mfa'].includes(String(router.currentRoute.value.name))
  if (!isWaiting()) return
  const { resolvePostLoginRoute } = await import('../signin/post-login-route.ts')
  const next = await resolvePostLoginRoute()
  if (isWaiting()) void router.replace(next)
}
