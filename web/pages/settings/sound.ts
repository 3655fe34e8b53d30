import { ref } from 'vue'
import type { SoundSwitch } from '#core/settings/choices.ts'
import type { Settings } from '#core/settings/from-reply.ts'
import { soundKeys } from '#core/storage/sound.ts'
import { sayFailed } from '#web/settings/say.ts'
import { keeper, settings } from './settings.ts'

/** Milliseconds that a test rings. */
const RING = 2000

// What is heard changes at once, and is saved by itself.

/** Makes this page sound as the settings say. */
export function applySound() {
  try {
    const { sound_enabled, call_sounds_enabled, ringtone_volume } = settings
    window.SoundUtils?.setMuted(!sound_enabled)
    const volume = call_sounds_enabled ? ringtone_volume : 0
    keepHere(soundKeys.muted, !sound_enabled)
    // The other pages ring as loud.
    keepHere(soundKeys.ringtoneVolume, volume)
    window.CallSoundManager?.setMasterVolume(volume)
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
  try {
    await keeper.save(changes)
  } catch (error) {
    // The old value is back.
    applySound()
    sayFailed(error, 'Failed to update setting')
  }
}

export function setSound(name: SoundSwitch, on: boolean) {
  keeper.show({ [name]: on })
  if (name === 'call_sounds_enabled' && !on) window.CallSoundManager?.stopAll()
  applySound()
  return save({ [name]: on })
}

/** While the slider moves. */
export function showVolume(percent: number) {
  keeper.show({ ringtone_volume: Math.min(100, Math.max(0, percent || 0)) / 100 })
  applySound()
}
/** Once it is let go. */
export const saveVolume = () => save({ ringtone_volume: settings.ringtone_volume })

export async function previewMessageSound() {
  try {
    window.SoundUtils?.setMuted(!settings.sound_enabled)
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
