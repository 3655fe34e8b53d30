import { onScopeDispose, watch } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import { onAppLink } from '../native/app-links.ts'
import { isNative } from '../native/phone.ts'
import { useAuth } from '../session/useAuth.ts'
import { handleDeepLink } from './handle-deep-link.ts'

/** Follows the links that the phone opens with the app. */
export function useLinks() {
  if (!isNative()) return
  onScopeDispose(onAppLink(address => void handleDeepLink(address)))
  onScopeDispose(
    atSessionEnd(async () => {
      await (await import('./live-link.ts')).forgetLiveLink()
    }),
  )
  watch(useAuth().isAuthenticated, async isSignedIn => {
    if (isSignedIn) await (await import('./live-link.ts')).redeemPendingLiveLink()
  })
}
