import { readonly, ref } from 'vue'
import type { CallSound, CallSoundManagerModule } from '#core/globals/sound.ts'
import { soundKeys } from '#core/storage/sound.ts'
import { useHaptics } from '../native/haptics.ts'
import { platform } from '../native/phone.ts'
import { type Api, sendSetting } from '../settings/api.ts'
import { phoneAudio } from './audio-plugin.ts'
import { playVibeMusic, stopVibeMusic } from './vibe-music.ts'

type WebPlay = Exclude<keyof CallSoundManagerModule, 'stopAll' | 'setMasterVolume' | 'isPlaying'>
interface Sound {
  file: string
  volume: number
  loops?: boolean
  web: WebPlay
}

const sounds: Record<CallSound, Sound> = {
  incoming: { file: 'incoming-call', volume: 1, loops: true, web: 'playIncomingRing' },
  outgoing: { file: 'outgoing-call', volume: 0.9, loops: true, web: 'playOutgoingRing' },
  connected: { file: 'call-connected', volume: 1, web: 'playConnected' },
  ended: { file: 'call-ended', volume: 1, web: 'playEnded' },
  busy: { file: 'busy-tone', volume: 0.9, loops: true, web: 'playBusy' },
  declined: { file: 'declined', volume: 0.8, web: 'playDeclined' },
}
const ids = Object.keys(sounds) as CallSound[]

const { impact, notification } = useHaptics()
const ignore = () => {}
const clamp = (volume: number) => Math.min(Math.max(volume, 0), 1)

const stored = Number.parseFloat(localStorage.getItem(soundKeys.ringtoneVolume) ?? '')
const ringtoneVolume = ref(Number.isFinite(stored) ? clamp(stored) : 1)
window.CallSoundManager?.setMasterVolume(ringtoneVolume.value)

const onAll = (act: (assetId: CallSound) => Promise<unknown>) =>
  Promise.all(ids.map(assetId => act(assetId).catch(ignore)))

/** Each sound is loaded once. Resolves to false for one that fails, which is left to the player of the page. */
const loads = new Map<CallSound, Promise<boolean>>()
let configured: Promise<unknown> | undefined

/** Brings the call sounds onto the phone before they are needed. */
export async function preloadCallSounds(): Promise<void> {
  const audio = phoneAudio()
  if (!audio) return
  // Otherwise an iPhone's music ends with the loading, and calls ring though the phone is set to silent.
  if (platform() === 'ios') configured ??= audio.configure({ fade: false, focus: false }).catch(ignore)
  await configured
  for (const assetId of ids) {
    const { file, volume } = sounds[assetId]
    // From the shell's own files, where the page's lie in a folder of their own.
    const asset = { assetId, assetPath: `public/sounds/call/${file}.wav`, volume, isUrl: false }
    if (!loads.has(assetId))
      loads.set(
        assetId,
        audio.preload(asset).then(
          () => true,
          error => {
            if (String(error?.message ?? error).includes('already')) return true
            console.debug(`[useNativeAudio] Preload failed for ${assetId}:`, error)
            return false
          },
        ),
      )
    // One after the other: the plugin keeps them in a list that isn't made for more at once.
    await loads.get(assetId)
  }
  const volume = ringtoneVolume.value
  if (volume < 1) await onAll(assetId => audio.setVolume({ assetId, volume }))
}

/** Counts the stops: a ring that is still being prepared then must not start afterwards. */
let stops = 0
/** What is meant to sound on the phone now. */
const playing = new Set<CallSound>()
async function stopNatively() {
  stops++
  playing.clear()
  const audio = phoneAudio()
  if (audio) await onAll(assetId => audio.stop({ assetId }))
}

async function playNatively(assetId: CallSound): Promise<boolean> {
  const audio = phoneAudio()
  if (!audio) return false
  playing.add(assetId)
  const before = stops
  await preloadCallSounds()
  if (before !== stops) return true
  // A phone never answers for a sound that it doesn't have.
  if (!(await loads.get(assetId))) return false
  try {
    await audio.play({ assetId })
    // Not awaited: Android never answers.
    if (sounds[assetId].loops && before === stops) void audio.loop({ assetId }).catch(ignore)
    return true
  } catch (error) {
    console.debug(`[useNativeAudio] Play failed for ${assetId}:`, error)
    // The page must not start after a stop, either.
    return before !== stops
  }
}

const isOn = (key: string) => localStorage.getItem(key) === 'true'

/** `alone`: whatever sounds on the phone ends first. */
const player =
  (sound: CallSound, pulse: () => unknown, alone = false) =>
  async (): Promise<boolean> => {
    if (isOn(soundKeys.hapticOnly)) {
      pulse()
      return false
    }
    if (isOn(soundKeys.callsMuted)) return false
    if (phoneAudio()) {
      if (alone) void stopNatively()
      if (await playNatively(sound)) return true
    }
    // A browser may refuse to sound before the person has touched the page.
    await window.CallSoundManager?.[sounds[sound].web]().catch(ignore)
    return !!window.CallSoundManager
  }
const warn = () => notification('warning')

// Android pauses the sounds of an app that is left, ignores a stop meanwhile, and goes on with them afterwards.
window.addEventListener('lu:app-state-change', ({ detail }) => {
  const audio = phoneAudio()
  if (detail.isActive && audio && platform() === 'android')
    void onAll(async assetId => playing.has(assetId) || audio.stop({ assetId }))
})

async function stopAll(): Promise<void> {
  const stopping = stopNatively()
  window.CallSoundManager?.stopAll()
  await stopping
}

/** Applies a volume without keeping it. It replaces the sounds' own volumes. */
async function setVolume(volume: number): Promise<void> {
  window.CallSoundManager?.setMasterVolume(volume)
  const audio = phoneAudio()
  if (audio) await onAll(assetId => audio.setVolume({ assetId, volume: clamp(volume) }))
}

/** With `api`, the person's other devices learn of it too. */
async function setRingtoneVolume(volume: unknown, api?: Api): Promise<void> {
  ringtoneVolume.value = clamp(Number(volume) || 0)
  localStorage.setItem(soundKeys.ringtoneVolume, String(ringtoneVolume.value))
  await setVolume(ringtoneVolume.value)
  const failure = '[useNativeAudio] Failed to sync ringtone volume:'
  await sendSetting(api, { ringtone_volume: ringtoneVolume.value }, failure)
}

/** What a call sounds like, and a track in the background. No play ever fails. */
export const useNativeAudio = () => ({
  playIncoming: player('incoming', () => impact('medium')),
  playOutgoing: player('outgoing', () => impact('medium')),
  playConnected: player('connected', () => notification('success'), true),
  playEnded: player('ended', warn, true),
  playBusy: player('busy', warn),
  playDeclined: player('declined', warn, true),
  stopAll,
  setVolume,
  ringtoneVolume: readonly(ringtoneVolume),
  setRingtoneVolume,
  playVibeMusic,
  stopVibeMusic,
})
