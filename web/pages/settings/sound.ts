import { computed, ref } from 'vue'
import type { SoundSwitch } from '#core/settings/choices.ts'
import type { Settings } from '#core/settings/from-reply.ts'
import { soundKeys } from '#core/storage/sound.ts'
import { sayFailed } from '#web/settings/say.ts'
import { keeper, settings } from './settings.ts'

/** Milliseconds that a test rings. */
const RING = 2000

// What is heard changes at once, and is saved by itself.

/** Of a slider that moves. */
const held = ref<number>()
export const volume = computed(() => held.value ?? settings.value.ringtone_volume)

/** Makes this page sound as the settings say. */
export function applySound() {
  try {
    const { sound_enabled, call_sounds_enabled } = settings.value
    window.SoundUtils?.setMuted(!sound_enabled)
    const loudness = call_sounds_enabled ? volume.value : 0
    keepHere(soundKeys.muted, !sound_enabled)
    // The other pages ring as loud.
    keepHere(soundKeys.ringtoneVolume, loudness)
    window.CallSoundManager?.setMasterVolume(loudness)
  } catch (error) {
    console.warn('[settings] The sounds did not follow:', error)
  }
}

function keepHere(key: string, value: unknown) {
  try {
    localStorage.setItem(key, String(value))
  } catch {}
}

async function save(changes: Partial<Settings>) {
  const saving = keeper.choose(changes)
  applySound()
  try {
    await saving
  } catch (error) {
    // The old value is back.
    applySound()
    sayFailed(error, 'Failed to update setting')
  }
}

export function setSound(name: SoundSwitch, on: boolean) {
  if (name === 'call_sounds_enabled' && !on) window.CallSoundManager?.stopAll()
  return save({ [name]: on })
}

/** While the slider moves. */
export function showVolume(percent: number) {
  held.value = Math.min(100, Math.max(0, percent || 0)) / 100
  applySound()
}
/** Once it is let go. */
export function saveVolume() {
  const ringtone_volume = volume.value
  held.value = undefined
  return save({ ringtone_volume })
}

export async function previewMessageSound() {
  try {
    window.SoundUtils?.setMuted(!settings.value.sound_enabled)
    await window.SoundUtils?.playMessageReceived()
  } catch (error) {
    console.warn('[settings] The message sound did not play:', error)
  }
}

export const isTestingRingtone = ref(false)

const isCallRinging = () => !!(window.globalCallManager ?? window.callManager)?.currentIncomingCall

/** Lets somebody hear how a call rings. */
export async function testRingtone() {
  if (isTestingRingtone.value) return
  isTestingRingtone.value = true
  applySound()
  setTimeout(endTest, RING)
  try {
    await window.CallSoundManager?.playIncomingRing()
  } catch (error) {
    console.warn('[settings] The ringtone did not play:', error)
  }
}

export function endTest() {
  // A call that came meanwhile rings on.
  if (isTestingRingtone.value && !isCallRinging()) window.CallSoundManager?.stopAll()
  isTestingRingtone.value = false
}
