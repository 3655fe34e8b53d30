import { onScopeDispose } from 'vue'
import { useRouter } from 'vue-router'
import { closeTopLayer, hasOpenLayer } from '#core/page/open-layers.ts'
import { useAppLock } from '../lock/useAppLock.ts'
import { minimizeApp, onBackButton } from '../native/back-button.ts'
import { whoIsHere } from '../session/who-is-here.ts'
import { previousRoute } from './previous-route.ts'

/** An Android phone's way back: out of what lies open, out of the screen, and at last out of the app. */
export function useBackButton() {
  const router = useRouter()
  /** After a sign-out, the screens of before only lead to the sign-in again; after signing up, the form past the checks. */
  function isClosed(): boolean {
    const before = previousRoute(router)?.meta
    return whoIsHere() ? before?.auth === false && !before.skipAuthRedirect : !!before?.auth
  }
  onScopeDispose(
    onBackButton(canGoBack => {
      const { navLevel, showTabs } = router.currentRoute.value.meta
      // The screen under the lock stays as it was left.
      if (useAppLock().isLocked.value) minimizeApp()
      else if (hasOpenLayer()) closeTopLayer()
      else if (showTabs || navLevel === 'onboarding' || !canGoBack || (navLevel === 'auth' && isClosed()))
        minimizeApp()
      else router.back()
    }),
  )
}
