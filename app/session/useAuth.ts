import { readonly } from 'vue'
import { endSession } from '#core/page/end-session.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { router } from '../boot/router.ts'
import { checkAuth, signedIn } from './check-auth.ts'
import { useSecureStorage } from './useSecureStorage.ts'

/** Who is signed in, as far as this device can tell. */
export function useAuth() {
  checkAuth()
  return { isAuthenticated: readonly(signedIn), checkAuth, restoreTokens, logout }
}

/** Takes tokens that local storage lacks from the phone's secure store. */
async function restoreTokens(): Promise<void> {
  const { accessToken, refreshToken, signedOut } = sessionKeys
  const store = useSecureStorage()
  const [access, refresh] = await Promise.all([store.getItem(accessToken), store.getItem(refreshToken)])
  if (!localStorage.getItem(signedOut)) {
    if (access && !localStorage.getItem(accessToken)) {
      localStorage.setItem(accessToken, access)
      window.AuthUtils?.setStoredToken(access)
      if (window.AuthUtils) window.AuthUtils.authed = true
    }
    if (refresh && !localStorage.getItem(refreshToken)) {
      localStorage.setItem(refreshToken, refresh)
      window.AuthUtils?.setRefreshToken?.(refresh)
    }
  }
  checkAuth()
}

/** Signs out on this device, network or not, and shows the sign-in screen. */
async function logout(): Promise<void> {
  endSession('wished')
  await new Promise(requestAnimationFrame)
  await router.push('/login')
}
