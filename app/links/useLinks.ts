import { onScopeDispose, watch } from 'vue'
import { onAppLink } from '../native/app-links.ts'
import { isNative } from '../native/phone.ts'
import { useAuth } from '../session/useAuth.ts'
import { handleDeepLink } from './handle-deep-link.ts'

/** Follows the links that the phone opens with the app. */
export function useLinks() {
  if (!isNative()) return
  onScopeDispose(onAppLink(address => void handleDeepLink(address)))
  watch(useAuth().isAuthenticated, async isSignedIn => {
    if (isSignedIn) await (await import('./live-link.ts')).redeemPendingLiveLink()
  })
}
