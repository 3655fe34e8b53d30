import type { AppPlugin } from '@capacitor/app'
import { isNative, plugin } from './phone.ts'

/** Tells when the app comes to the front or goes to the background. Returns what ends the listening. */
export function onAppState(listener: (isActive: boolean) => void): () => void {
  if (isNative()) {
    const listening = plugin<AppPlugin>('App').addListener('appStateChange', state =>
      listener(state.isActive),
    )
    return () => void listening.then(handle => handle.remove()).catch(() => {})
  }
  const report = () => listener(document.visibilityState === 'visible')
  document.addEventListener('visibilitychange', report)
  return () => document.removeEventListener('visibilitychange', report)
}
