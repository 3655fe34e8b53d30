import { clearTab } from '#core/page/clear-tab.ts'
import { endSession, type Why } from '#core/page/end-session.ts'
import { atSessionEnd, tellSessionEnded } from '#core/page/session-end.ts'
import { userIdOf } from '#core/session/claims.ts'
import { sessionKeys, tabKeys } from '#core/storage/session.ts'
import { router } from '../boot/router.ts'
import { wayBackCleared } from '../boot/way-back.ts'
import { connect } from '../realtime/bridge.ts'
import { checkAuth, hasSession } from './check-auth.ts'
import { clearNativeTokens, copyTokensToPhone } from './native-tokens.ts'
import { whoIsHere } from './who-is-here.ts'

/** Milliseconds in which this tab hears by itself what has ended a session in another one. */
const OWN_END = 1000

/** Ties the session of the shared modules to the app's: whatever they do to it, the app follows. */
export function followSession() {
  window.__luClearNativeTokens = clearNativeTokens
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
  // Where the backend has refused the session, the modules have ended it by now.
  window.addEventListener('lu:token-expired', () => leave(hasSession() ? 'expired' : 'refused'))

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
    if (!navigator.onLine) return leave('elsewhere')
    // A session that the backend ended is told to every tab, and each says why.
    setTimeout(() => {
      if (shown === before) void startOver()
    }, OWN_END)
  })
}

function leave(why: Why) {
  endSession(why)
  void router.push('/login')
}

/** Begins anew for whoever is signed in now, if anybody: not where the last person was. */
async function startOver() {
  // The links that this run has followed mustn't lead the next person anywhere.
  clearTab([tabKeys.linksFollowed])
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
  if (!['welcome', 'login', 'verify-mfa'].includes(String(router.currentRoute.value.name))) return
  const { enterApp } = await import('../signin/enter-app.ts')
  await enterApp()
}
