import { userIdOf } from '#core/session/claims.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { router } from '../boot/router.ts'
import { connect } from '../realtime/bridge.ts'
import { checkAuth, signedIn } from './check-auth.ts'
import { endSession } from './end-session.ts'
import { clearNativeTokens, copyTokensToPhone } from './native-tokens.ts'

/** Milliseconds in which this tab hears by itself what has ended a session in another one. */
const OWN_END = 1000

/** Ties the session of the shared modules to the app's: whatever they do to it, the app follows. */
export function followSession() {
  // Called by the modules when the backend refuses the session. They remove the stored tokens themselves, say why
  // and lead to the sign-in.
  window.__luClearNativeTokens = () => {
    endSession({ byHand: false })
    return clearNativeTokens()
  }
  window.__luTokensChanged = () => {
    checkAuth()
    void copyTokensToPhone()
  }
  window.addEventListener('lu:login-success', () => {
    checkAuth()
    void connect()
  })
  let endedAt = 0
  window.addEventListener('lu:token-expired', () => {
    endedAt = Date.now()
    endSession({ byHand: false })
    void router.push('/login')
  })
  // Another tab signed out, or somebody in. Whatever this one shows and does is still the last person's, and would go
  // on under the new name.
  window.addEventListener('storage', ({ key, oldValue, newValue }) => {
    if (key !== sessionKeys.accessToken) return
    const before = userIdOf(oldValue)
    const now = userIdOf(newValue)
    if (before === now) return
    const { auth, skipAuthRedirect } = router.currentRoute.value.meta
    const isSigningIn = auth === false && !skipAuthRedirect
    // Whoever reads the terms, say, stays there.
    if (before === null && !isSigningIn) {
      if (!signedIn.value) window.dispatchEvent(new CustomEvent('lu:login-success'))
      return
    }
    if (now !== null) return location.reload()
    // A session that the backend ended is told to every tab, and each says why.
    if (isSigningIn) return
    setTimeout(() => {
      if (Date.now() - endedAt < 2 * OWN_END) return
      // The next person mustn't be led to where the last one was.
      history.replaceState(null, '', '#/login')
      location.reload()
    }, OWN_END)
  })
}
