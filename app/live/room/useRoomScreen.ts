import { onScopeDispose, watch } from 'vue'
import { themes } from '#core/look/tokens.ts'
import { useScreenInFront } from '#ui/screen.ts'
import { useLater } from '#ui/useLater.ts'
import { useTheme } from '#ui/useTheme.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { keepScreenOn } from '../../calls/wake-lock.ts'
import { useKeyboard } from '../../native/keyboard.ts'
import { styleStatusBar } from '../../native/status-bar.ts'
import { useTabBarVisibility } from '../../shell/useTabBarVisibility.ts'

/** Milliseconds after which a phone may still move the page for its keyboard. */
const AFTERSHOCKS = [250, 550]

/** What a room changes around itself: no tab bar, and a ground as dark as its own. */
export function useRoomScreen(isInRoom: () => boolean) {
  const { hideTabs } = useTabBarVisibility()
  const { isDark } = useTheme()
  const { isKeyboardVisible } = useKeyboard()
  const inFront = useScreenInFront()
  const later = useLater()

  function dress(fills: boolean) {
    hideTabs.value = fills
    document.body.style.backgroundColor = fills ? themes.dark.page : ''
    styleStatusBar(fills || isDark.value)
    // A phone that nobody touches would go dark, and take its host off the air.
    keepScreenOn(fills, 'live')
  }
  const fills = () => isInRoom() && inFront.value
  watch(fills, dress, { immediate: true })
  onScopeDispose(() => fills() && dress(false))
  // The app gives the phone's clock its theme's colours whenever it comes back.
  useWindowEvent('lu:app-state-change', ({ detail }) => detail.isActive && fills() && styleStatusBar(true))

  // An iPhone moves the whole page up to show the field. Ours stands above the keyboard by itself.
  const comeBack = () => {
    for (const moved of [document.scrollingElement, ...document.querySelectorAll('.live-room')])
      moved?.scrollTo({ top: 0, behavior: 'instant' })
  }
  watch(isKeyboardVisible, isOpen => {
    if (!isOpen || !fills()) return
    comeBack()
    for (const ms of AFTERSHOCKS) later(comeBack, ms)
  })
}
