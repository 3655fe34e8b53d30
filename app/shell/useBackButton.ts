import { onScopeDispose } from 'vue'
import { useRouter } from 'vue-router'
import { minimizeApp, onBackButton } from '../native/back-button.ts'
import { hasOpenSheet } from '../ui/sheets.ts'

/** An Android phone's way back: out of a screen, out of a sheet, and at last out of the app. */
export function useBackButton() {
  const router = useRouter()
  onScopeDispose(
    onBackButton(canGoBack => {
      const { navLevel, subPage, showTabs } = router.currentRoute.value.meta
      if (navLevel === 'onboarding') minimizeApp()
      else if (subPage && canGoBack) router.back()
      else if (showTabs) {
        if (hasOpenSheet()) window.dispatchEvent(new CustomEvent('close-topmost-sheet'))
        else minimizeApp()
      } else if (canGoBack) router.back()
    }),
  )
}
