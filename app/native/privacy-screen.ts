import { hasPlugin, plugin } from './phone.ts'

interface PrivacyScreenPlugin {
  setEnabled(options: { enabled: boolean }): Promise<void>
}

/** Whether the phone hides the app's content where it shows all open apps. */
export function setPrivacyScreen(enabled: boolean): void {
  if (hasPlugin('PrivacyScreenNative'))
    plugin<PrivacyScreenPlugin>('PrivacyScreenNative')
      .setEnabled({ enabled })
      .catch(() => {})
}
