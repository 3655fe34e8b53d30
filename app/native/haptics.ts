import { deviceKeys } from '#core/storage/device.ts'
import { hasPlugin, plugin } from './phone.ts'

const impacts = { light: 'LIGHT', medium: 'MEDIUM', heavy: 'HEAVY' } as const
const outcomes = { success: 'SUCCESS', warning: 'WARNING', error: 'ERROR' } as const

interface HapticsPlugin {
  impact(options: { style: string }): Promise<void>
  notification(options: { type: string }): Promise<void>
  selectionStart(): Promise<void>
  selectionChanged(): Promise<void>
  selectionEnd(): Promise<void>
}

/** Nobody ever has to check whether the phone can do it, or whether the person wants it. */
async function pulse(play: (phone: HapticsPlugin) => Promise<unknown>): Promise<void> {
  if (localStorage.getItem(deviceKeys.haptics) === 'false' || !hasPlugin('Haptics')) return
  await play(plugin<HapticsPlugin>('Haptics')).catch(() => {})
}

const impact = (style: keyof typeof impacts = 'light') =>
  pulse(phone => phone.impact({ style: impacts[style] ?? 'LIGHT' }))
const notification = (type: keyof typeof outcomes = 'success') =>
  pulse(phone => phone.notification({ type: outcomes[type] ?? 'SUCCESS' }))
const selection = () =>
  pulse(async phone => {
    await phone.selectionStart()
    await phone.selectionChanged()
    await phone.selectionEnd()
  })
const tap = () => impact('light')

/** Short pulses that answer the finger: selection for choices, tap for buttons, a notification for outcomes. */
export const useHaptics = () => ({ impact, notification, selection, tap })
