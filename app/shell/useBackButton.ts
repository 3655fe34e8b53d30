import { onScopeDispose } from 'vue'
import { useRouter } from 'vue-router'
import { useAppLock } from '../lock/useAppLock.ts'
import { minimizeApp, onBackButton } from '../native/back-button.ts'
import { hasOpenOverlay, hasOpenSheet } from '../ui/sheets.ts'

/** The modals that the app shares with the site are no sheets of it. They close for Escape. */
function closeSharedModal(): boolean {
  const count = () => document.querySelectorAll('.lu-modal').length
  const before = count()
  if (before) document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))
  return count() < before
}

/** An Android phone's way back: out of a screen, out of a sheet, and at last out of the app. */
export function useBackButton() {
  const router = useRouter()
  onScopeDispose(
    onBackButton(canGoBack => {
      const { navLevel, subPage, showTabs } = router.currentRoute.value.meta
      // The screen under the lock stays where it was left, and so does the one under a call.
      if (navLevel === 'onboarding' || useAppLock().isLocked.value) minimizeApp()
      else if (hasOpenOverlay()) window.dispatchEvent(new CustomEvent('close-topmost-sheet'))
      else if (subPage && canGoBack) router.back()
      else if (showTabs) {
        if (hasOpenSheet()) window.dispatchEvent(new CustomEvent('close-topmost-sheet'))
        else if (!closeSharedModal()) minimizeApp()
      } else if (canGoBack) router.back()
      else minimizeApp()
    }),
  )
}
