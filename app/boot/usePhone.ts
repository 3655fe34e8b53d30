import { computed, provide, watch } from 'vue'
import { useTheme } from '#ui/useTheme.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useLinks } from '../links/useLinks.ts'
import { takeOverKeyboard, useKeyboard } from '../native/keyboard.ts'
import { createIncomingCallChannel } from '../native/local-notifications.ts'
import { platform } from '../native/phone.ts'
import { useScreenReader } from '../native/screen-reader.ts'
import { darkScreenCount, layStatusBarOver, styleStatusBar } from '../native/status-bar.ts'
import { useTextZoom } from '../native/text-zoom.ts'
import { useBackButton } from '../shell/useBackButton.ts'
import { useFieldInView } from '../shell/useFieldInView.ts'

/** Milliseconds of quiet after which the status bar follows a change of theme. */
const QUIET = 100

/** Makes the app at home on the phone. In a browser, most of it does nothing. */
export function usePhone() {
  // The styles read the keyboard's height from the root element for as long as somebody uses it.
  useKeyboard()
  takeOverKeyboard()
  useFieldInView()
  useBackButton()
  void useTextZoom().applySystemZoom()
  provide('screenReaderActive', useScreenReader().isActive)
  useLinks()
  // A push that rings needs it, too: it may come before any call here.
  if (platform() === 'android') void createIncomingCallChannel()

  // From here on, the app follows the phone's own change between light and dark.
  const theme = useTheme()
  const isDark = computed(() => theme.isDark.value || darkScreenCount.value > 0)
  const styleBar = () => styleStatusBar(isDark.value)
  layStatusBarOver()
  styleBar()
  watch(isDark, (_now, _before, onCleanup) => {
    const timer = setTimeout(styleBar, QUIET)
    onCleanup(() => clearTimeout(timer))
  })
  // The phone may have changed its bar meanwhile.
  useWindowEvent('lu:app-state-change', ({ detail }) => detail.isActive && styleBar())
}
