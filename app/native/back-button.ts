import type { AppPlugin } from '@capacitor/app'
import { platform, plugin } from './phone.ts'

const app = () => plugin<AppPlugin>('App')

/** An Android phone's own way back. Returns what ends the listening. */
export function onBackButton(listener: (canGoBack: boolean) => void): () => void {
  if (platform() !== 'android') return () => {}
  const listening = app().addListener('backButton', press => listener(press.canGoBack))
  return () => void listening.then(handle => handle.remove()).catch(() => {})
}

export const minimizeApp = (): void =>
  void app()
    .minimizeApp()
    .catch(() => {})
