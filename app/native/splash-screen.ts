import type { SplashScreenPlugin } from '@capacitor/splash-screen'
import { isNative, plugin } from './phone.ts'

/** Takes the shell's own splash picture away; a browser has none. */
export async function hideSplashScreen(): Promise<void> {
  if (isNative())
    await plugin<SplashScreenPlugin>('SplashScreen')
      .hide()
      .catch(() => {})
}
