import { deviceKeys } from '#core/storage/device.ts'
import { type Api, sendSetting } from '../settings/api.ts'
import { deviceFlag } from '../settings/device-flag.ts'
import { hasPlugin, plugin } from './phone.ts'

const impacts: Record<string, string> = { light: 'LIGHT', medium: 'MEDIUM', heavy: 'HEAVY' }
const outcomes: Record<string, string> = { success: 'SUCCESS', warning: 'WARNING', error: 'ERROR' }

interface HapticsPlugin {
  impact(options: { style: string }): Promise<void>
  notification(options: { type: string }): Promise<void>
  selectionStart(): Promise<void>
  selectionChanged(): Promise<void>
  selectionEnd(): Promise<void>
}

const { value: hapticsEnabled, set: setHapticsEnabled } = deviceFlag(deviceKeys.haptics, true)

/** Nobody ever has to check whether the phone can do it, or whether the person wants it. */
async function pulse(play: (phone: HapticsPlugin) => Promise<unknown>): Promise<void> {
  if (hapticsEnabled.value && hasPlugin('Haptics'))
    await play(plugin<HapticsPlugin>('Haptics')).catch(() => {})
}

const impact = (style: 'light' | 'medium' | 'heavy' = 'light') =>
  pulse(phone => phone.impact({ style: impacts[style] ?? 'LIGHT' }))
const notification = (type: 'success' | 'warning' | 'error' = 'success') =>
  pulse(phone => phone.notification({ type: outcomes[type] ?? 'SUCCESS' }))
const selection = () =>
  pulse(async phone => {
    await phone.selectionStart()
    await phone.selectionChanged()
    await phone.selectionEnd()
  })
const tap = () => impact('light')

/** With `api`, the person's other devices learn of it too. */
async function toggleHaptics(api?: Api): Promise<void> {
  setHapticsEnabled(!hapticsEnabled.value)
  await sendSetting(
    api,
    { haptics_enabled: hapticsEnabled.value },
    '[useHaptics] Failed to sync haptics state:',
  )
}

/** Short pulses that answer the finger: selection for choices, tap for buttons, a notification for outcomes. */
export const useHaptics = () => ({
  impact,
  notification,
  selection,
  tap,
  /** Whether the phone can do it. */
  isNative: hasPlugin('Haptics'),
  hapticsEnabled,
  setHapticsEnabled,
  toggleHaptics,
})
