import { type Ref, reactive } from 'vue'
import { defaultSettings } from '#core/settings/defaults.ts'
import type { Settings } from '#core/settings/from-reply.ts'
import { settingsKeeper } from '#core/settings/keeper.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { useToast } from '#ui/useToast.ts'
import { useNativeAudio } from '../calls/useNativeAudio.ts'
import { useHaptics } from '../native/haptics.ts'
import { shallowPersonal } from '../session/personal.ts'
import { sameSession } from '../session/same-session.ts'
import { pauseProfile, readSettings, saveSettings } from './api.ts'
import { soundSettings } from './useSound.ts'

const { hapticsEnabled, setHapticsEnabled } = useHaptics()
const { ringtoneVolume, setRingtoneVolume } = useNativeAudio()

/** What shows until the backend has answered: what this device knows, else the defaults, and nobody's contact is open. */
const atFirst = (): Settings =>
  Object.defineProperties(
    { ...defaultSettings, quiet_hours_timezone: null, message_privacy: 'matches_only' },
    {
      ...soundSettings,
      haptics_enabled: { get: () => hapticsEnabled.value, set: setHapticsEnabled },
      ringtone_volume: { get: () => ringtoneVolume.value, set: volume => void setRingtoneVolume(volume) },
    },
  )

async function send(changes: Partial<Settings>) {
  const isSame = sameSession()
  await saveSettings(changes)
  const { is_stealth_mode: active } = changes
  if (active === undefined || !isSame()) return
  localStorage.setItem(sessionKeys.stealthMode, JSON.stringify(active))
  window.dispatchEvent(new CustomEvent('stealth-mode-changed', { detail: { active } }))
}

interface Kept {
  shown: Settings
  keeper: ReturnType<typeof settingsKeeper>
}
/** One for all visits, so that a change still on its way isn't lost sight of. */
const own: Ref<Kept> = shallowPersonal(() => {
  const shown = reactive(atFirst())
  return { shown, keeper: settingsKeeper(shown, send, () => own.value.shown !== shown) }
})

/** The signed-in person's settings, as their screen shows and changes them. */
export function useSettings() {
  const { shown, keeper } = own.value

  /** Without an answer, what was known before stays. */
  async function load() {
    const take = keeper.reading()
    try {
      const settings = await readSettings()
      // Defaults that stand in for a record say nothing about the person.
      if (settings.id !== 0) take(settings)
    } catch {}
  }

  /** Changes settings at once, and tells when the backend doesn't take them. */
  async function change(changes: Partial<Settings>, failure: string) {
    try {
      await keeper.save(changes)
    } catch {
      useToast().show(failure, 'error')
      // It may have taken them all the same, and what was put back may be a guess.
      void load()
    }
  }

  /** Hides the profile from discovery: now, or not at all. */
  async function pause() {
    const take = keeper.reading()
    await pauseProfile()
    take({ explorer_paused: true })
  }

  return { settings: shown, load, change, pause, show: keeper.show, save: keeper.save }
}
