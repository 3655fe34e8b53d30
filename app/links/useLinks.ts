import { onScopeDispose, watch } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import { onAppLink } from '../native/app-links.ts'
import { isNative } from '../native/phone.ts'
import { useAuth } from '../session/useAuth.ts'
import { handleDeepLink } from './handle-deep-link.ts'
import { forgetLiveLink } from './live-invitation.ts'

/** Follows the links that the phone opens with the app. */
export function useLinks() {
  if (!isNative()) return
  onScopeDispose(onAppLink(address => void handleDeepLink(address)))
  // At once: the link that finds a session at its end is kept right after it.
  onScopeDispose(atSessionEnd(() => void forgetLiveLink()))
  watch(useAuth().isAuthenticated, async isSignedIn => {
    if (isSignedIn) await (await import('./live-link.ts')).redeemPendingLiveLink()
  })
}
