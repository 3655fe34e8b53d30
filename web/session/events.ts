import type { Listeners } from '#core/globals/realtime.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { storedToken } from './tokens.ts'

/** Milliseconds that the notice stays readable before the page changes. */
const READ_EXPIRY = 1500

const tellExpired = () => window.dispatchEvent(new CustomEvent('lu:token-expired'))

export default {
  token_expired() {
    const manager = window.GlobalSocketManager!
    if (manager.isOutdated()) return void manager.initialize()
    // Whoever closes the account here, or signs out everywhere, knows, and is on the way out.
    if (window.ApiUtils?._isLeaving) return
    console.warn('[GlobalSocket] The session has expired')
    manager.socket?.disconnect()
    tellExpired()
    window.ToastUtils?.showToast('Your session has expired. Please log in again.', 'error')
    // The app has signed out by now; leaving the page would take away what is typed on its sign-in screen.
    if (window.__LU_MOBILE_SPA__) return
    const expired = storedToken()
    setTimeout(() => {
      const token = storedToken()
      // Somebody has signed in meanwhile.
      if (token && token !== expired) void manager.initialize()
      else signOut()
    }, READ_EXPIRY)
  },

  session_invalidated() {
    // A sign-in through a provider ends the earlier session before its own token arrives.
    if (window.ApiUtils?.isAuthHandoffInFlight())
      return console.debug('[GlobalSocket] The session was replaced by the sign-in under way')
    const manager = window.GlobalSocketManager!
    if (manager.isOutdated()) return void manager.initialize()
    console.warn('[GlobalSocket] The account was signed in elsewhere')
    manager.socket?.disconnect()
    window.ApiUtils?._handleAuthFailure('Session expired - logged in elsewhere')
    tellExpired()
  },
} satisfies Listeners

function signOut() {
  if (window.AuthUtils) return window.AuthUtils.logout(false)
  localStorage.removeItem(sessionKeys.accessToken)
  localStorage.removeItem(sessionKeys.oldToken)
  location.href = '/login'
}
