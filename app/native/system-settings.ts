import { isNative, platform } from './phone.ts'

/** Opens this app's page in the phone's own settings. Returns whether there is one. */
export function openSystemSettings(): boolean {
  if (!isNative()) return false
  const android = `intent:${__APP_ID__}#Intent;scheme=package;action=android.settings.APPLICATION_DETAILS_SETTINGS;end`
  window.open(platform() === 'ios' ? 'app-settings:' : android, '_system')
  return true
}
