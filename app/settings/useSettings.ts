import { computed, watch } from 'vue'
import { failureText } from '#core/errors/unclear.ts'
import { changedFields } from '#core/settings/changed-fields.ts'
import { defaultSettings } from '#core/settings/defaults.ts'
import type { Settings } from '#core/settings/from-reply.ts'
import { settingsKeeper } from '#core/settings/own-settings.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { useToast } from '#ui/useToast.ts'
import { useNativeAudio } from '../calls/useNativeAudio.ts'
import { useHaptics } from '../native/haptics.ts'
import { sameSession } from '../session/same-session.ts'
import { pauseProfile, saveSettings } from './api.ts'
import { ownSettings } from './own-settings.ts'
import { soundSettings } from './useSound.ts'

type Changes = Partial<Settings>

async function send(changes: Changes) {
  const isSame = sameSession()
  await saveSettings(changes)
  const { is_stealth_mode: active } = changes
  if (active === undefined || !isSame()) return
  localStorage.setItem(sessionKeys.stealthMode, JSON.stringify(active))
  window.dispatchEvent(new CustomEvent('stealth-mode-changed', { detail: { active } }))
}
const keeper = settingsKeeper(ownSettings, send)

const { hapticsEnabled, setHapticsEnabled } = useHaptics()
const { ringtoneVolume, setRingtoneVolume } = useNativeAudio()
/** What this device keeps by itself: it goes by that, and so does the screen. */
const onDevice = Object.entries({
  ...soundSettings,
  haptics_enabled: { get: () => hapticsEnabled.value, set: setHapticsEnabled },
  ringtone_volume: {
    get: () => ringtoneVolume.value,
    set: (volume: number) => void setRingtoneVolume(volume),
  },
}) as [keyof Settings, { get: () => never; set: (value: unknown) => void }][]
const readDevice = (): Changes => Object.fromEntries(onDevice.map(([name, { get }]) => [name, get()]))
function tellDevice(changes: Changes) {
  for (const [name, { set }] of onDevice) if (changes[name] !== undefined) set(changes[name])
}
watch(ownSettings.value, (now, before = {}) => now && tellDevice(changedFields(now, before)), {
  flush: 'sync',
})

/** Until the backend has answered, nobody's contact is open. */
const atFirst: Settings = { ...defaultSettings, quiet_hours_timezone: null, message_privacy: 'matches_only' }
const settings = computed<Settings>(() => ({ ...atFirst, ...keeper.value.value, ...readDevice() }))

/** Changes settings at once; rejects when the backend doesn't take them. */
async function save(changes: Changes) {
  const before = readDevice()
  tellDevice(changes)
  try {
    await keeper.choose(changes)
  } catch (error) {
    const now = { ...before, ...ownSettings.value.value }
    tellDevice(Object.fromEntries(Object.keys(changes).map(name => [name, now[name as keyof Settings]])))
    throw error
  }
}
/** The same for a switch, which tells why it went back. */
const change = (changes: Changes, failure: string) =>
  save(changes).catch(error => useToast().show(failureText(error, failure), 'error'))

/** Hides the profile from discovery: now, or not at all. */
async function pause() {
  await ownSettings.attempt(pauseProfile, now => !!now.explorer_paused)
  keeper.note({ explorer_paused: true })
}

/** The signed-in person's settings, as their screens show and change them. */
export const useSettings = () => ({ settings, save, change, pause })
