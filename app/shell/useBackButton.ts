import { onScopeDispose } from 'vue'
import { useRouter } from 'vue-router'
import { hasOpenOverlay, hasOpenSheet } from '#ui/sheets.ts'
import { useAppLock } from '../lock/useAppLock.ts'
import { minimizeApp, onBackButton } from '../native/back-button.ts'
import { whoIsHere } from '../session/who-is-here.ts'
import { previousRoute } from './previous-route.ts'

/** The modals that the app shares with the site are no sheets of it. They close for Escape. */
function closeSharedModal(): boolean {
  const count = () => document.querySelectorAll('.lu-modal:not([hidden], [inert])').length
  const before = count()
  if (before) document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))
  return count() < before
}

/** An Android phone's way back: out of a screen, out of a sheet, and at last out of the app. */
export function useBackButton() {
  const router = useRouter()
  /** After a sign-out, the screens of before only lead to the sign-in again. */
  const isClosed = () => !!previousRoute(router)?.meta.auth && !whoIsHere()
  onScopeDispose(
    onBackButton(canGoBack => {
      const { navLevel, showTabs } = router.currentRoute.value.meta
      // The screen under the lock stays where it was left, and so does the one under a call.
      if (navLevel === 'onboarding' || useAppLock().isLocked.value) minimizeApp()
      else if (closeSharedModal()) return
      else if (hasOpenOverlay() || (showTabs && hasOpenSheet()))
        window.dispatchEvent(new CustomEvent('close-topmost-sheet'))
      else if (showTabs || !canGoBack || (navLevel === 'auth' && isClosed())) minimizeApp()
      else router.back()
    }),
  )
}
