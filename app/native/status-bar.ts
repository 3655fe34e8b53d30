import { SystemBars } from '@capacitor/core'
import type { StatusBarPlugin } from '@capacitor/status-bar'
import { readonly, ref, watch } from 'vue'
import { themes } from '#core/look/tokens.ts'
import { hasPlugin, platform, plugin } from './phone.ts'

const bar = () => plugin<StatusBarPlugin>('StatusBar')
const ignore = () => {}

const darkScreens = ref(0)
/** How many of the screens that are drawn now are dark in both themes. */
export const darkScreenCount = readonly(darkScreens)

/** For a screen that may be dark whatever the theme, so that the phone's clock can be read on it. */
export function useDarkScreen(isDark: () => boolean = () => true): void {
  watch(
    isDark,
    (dark, _before, onCleanup) => {
      if (!dark) return
      darkScreens.value++
      onCleanup(() => {
        darkScreens.value--
      })
    },
    { immediate: true },
  )
}

/** Gives the phone's clock and signs the colours of the app's theme. */
export function styleStatusBar(isDark: boolean): void {
  if (!hasPlugin('StatusBar')) return
  // The plugin names the ground, not the signs on it.
  const style = isDark ? 'DARK' : 'LIGHT'
  bar()
    .setStyle({ style: style as never })
    .catch(ignore)
  if (platform() !== 'android') return
  bar()
    .setBackgroundColor({ color: themes[isDark ? 'dark' : 'light'].page })
    .catch(ignore)
  // Whenever the phone is turned, Android's shell puts back the style that it knows itself.
  SystemBars.setStyle({ style: style as never }).catch(ignore)
}

/** An iPhone draws its signs over the app, which leaves room for them. */
export function layStatusBarOver(): void {
  if (hasPlugin('StatusBar') && platform() === 'ios')
    bar().setOverlaysWebView({ overlay: true }).catch(ignore)
}
