import { SystemBars } from '@capacitor/core'
import type { StatusBarPlugin } from '@capacitor/status-bar'
import { themes } from '#core/look/tokens.ts'
import { hasPlugin, platform, plugin } from './phone.ts'

const bar = () => plugin<StatusBarPlugin>('StatusBar')
const ignore = () => {}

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
