/*
 * Keeps the device's sound switches and plays the interface sounds by them. Each switch is a flag
 * under its own storage key, created once for the module, so that every caller of `useSound`
 * shares it. Changes go from the device outwards with the toggles, and from the backend inwards
 * with `syncWithBackend`, which writes through `soundSettings`. The play functions read the flags
 * at the moment of the call and choose between a vibration and the sound module.
 */
import type { Ref } from 'vue'
import type { SoundUtilsModule } from '#core/globals/sound.ts'
import { soundKeys } from '#core/storage/sound.ts'
import { soundModule } from '../boot/shared-modules.ts'
import { loadScript } from '../boot/shared-scripts.ts'
import { useHaptics } from '../native/haptics.ts'
import { whoIsHere } from '../session/who-is-here.ts'
import { type Api, isLoaded, readSettings, sendSetting } from './api.ts'
import { deviceFlag } from './device-flag.ts'

// The opening sound is for those who ask for it: every device starts once with it switched off.
if (localStorage.getItem(soundKeys.sonicLogoAsked) !== '1') {
  localStorage.setItem(soundKeys.sonicLogo, 'false')
  // With this mark stored, later starts skip the block and leave the person's own choice alone.
  localStorage.setItem(soundKeys.sonicLogoAsked, '1')
}

const { value: muted, set: keepMuted } = deviceFlag(soundKeys.muted, false)
const { value: callSoundsMuted, set: setCallMuted } = deviceFlag(soundKeys.callsMuted, false)
const { value: giftMuted, set: setGiftMuted } = deviceFlag(soundKeys.giftsMuted, false)
const { value: sonicLogoEnabled, set: setSonicLogoEnabled } = deviceFlag(soundKeys.sonicLogo, false)
const { value: ambientEnabled, set: setAmbientEnabled } = deviceFlag(soundKeys.ambient, false)
const { value: hapticOnly, set: setHapticOnly } = deviceFlag(soundKeys.hapticOnly, false)

/**
 * The module gets the value read back from `muted` rather than `flag`, whose type is unknown.
 * While no module is loaded, only the stored flag changes.
 */
function setMuted(flag: unknown) {
  keepMuted(flag)
  window.SoundUtils?.setMuted(muted.value)
}

/**
 * Switches the device first and tells the backend afterwards, so the change is felt without
 * waiting for the network. The backend counts the other way round: going from sound to mute makes
 * `muted` true and sends `sound_enabled: false`.
 */
async function toggleMute(api?: Api): Promise<void> {
  setMuted(!muted.value)
  const failure = '[useSound] Failed to sync mute state to backend:'
  await sendSetting(api, { sound_enabled: !muted.value }, failure)
}
async function toggleCallMute(api?: Api): Promise<void> {
  setCallMuted(!callSoundsMuted.value)
  const failure = '[useSound] Failed to sync call mute state:'
  await sendSetting(api, { call_sounds_enabled: !callSoundsMuted.value }, failure)
}

/**
 * Turns a "muted" flag into an "enabled" setting for both directions. With `sound_enabled`,
 * `set(false)` calls `setMuted(true)`, and `get` then answers false.
 */
const inverted = (flag: Readonly<Ref<boolean>>, set: (on: boolean) => void) => ({
  get: () => !flag.value,
  set: (on: boolean) => set(!on),
})

/** The person's settings, by the names that the backend gives them, as this device keeps them. */
export const soundSettings = {
  sound_enabled: inverted(muted, setMuted),
  call_sounds_enabled: inverted(callSoundsMuted, setCallMuted),
  gift_sounds_enabled: inverted(giftMuted, setGiftMuted),
  sonic_logo_enabled: { get: () => sonicLogoEnabled.value, set: setSonicLogoEnabled },
  spotlight_ambient_enabled: { get: () => ambientEnabled.value, set: setAmbientEnabled },
  haptic_only_mode: { get: () => hapticOnly.value, set: setHapticOnly },
}

const preferences = [muted, callSoundsMuted, giftMuted, sonicLogoEnabled, ambientEnabled, hapticOnly]
/**
 * One string of the person and the six switches, so that two moments can be compared with `!==`. A
 * change of person counts like a flipped switch: an answer meant for whoever was here before is
 * dropped, too. A new switch has to join `preferences` to be protected in this way.
 */
const state = () => [whoIsHere(), ...preferences.map(({ value }) => value)].join()

/** Takes over what the person has set elsewhere. What the backend doesn't say stays as it is here. */
async function syncWithBackend(api?: Api): Promise<void> {
  const asked = state()
  try {
    const settings = await readSettings(api)
    // An answer that was asked for before a switch would undo it.
    if (!isLoaded(settings) || asked !== state()) return
    for (const [name, { set }] of Object.entries(soundSettings)) {
      const on = settings[name as keyof typeof soundSettings]
      // Compared with undefined and not tested for truth, since false is an answer as well and has
      // to switch things off.
      if (on !== undefined) set(on)
    }
  } catch (error) {
    console.warn('[useSound] Failed to sync with backend:', error)
  }
}

/**
 * Without a module it does nothing. The await within the try also turns a rejected playback into a
 * warning, so a sound that fails doesn't disturb whoever asked for it.
 */
async function play(what: string, start: (sounds: SoundUtilsModule) => Promise<void>) {
  try {
    if (window.SoundUtils) await start(window.SoundUtils)
  } catch (error) {
    console.warn(`[useSound] Failed to play ${what}:`, error)
  }
}

const { impact, notification } = useHaptics()
/**
 * A function and not a value, so that each sound goes by the switches as they are when it is
 * played.
 */
const silenced = () => muted.value || hapticOnly.value

const playMessageSound = () =>
  silenced() ? impact('light') : play('message sound', sounds => sounds.playMessageReceived())
const playNotificationSound = () =>
  silenced() ? impact('light') : play('notification sound', sounds => sounds.playSuccess())
const playMatchSound = () =>
  silenced() ? notification('success') : play('match sound', sounds => sounds.playMatchAlert())
const playInviteSound = () =>
  silenced() ? impact('light') : play('game invite', sounds => sounds.playGameInvite())
const playErrorSound = () =>
  silenced() ? notification('error') : play('error sound', sounds => sounds.playError())
/**
 * Goes by `giftMuted` in place of `muted`: with only `muted` on, the module is still asked for the
 * sound. The module itself chooses the tier from the amount in cents.
 */
const playGiftSound = (cents: number) =>
  giftMuted.value || hapticOnly.value
    ? impact('medium')
    : play('gift sound', sounds => sounds.playGiftSound(sounds.getGiftSoundTierForAmount(cents)))
async function playSonicLogo() {
  // Unlike the other sounds, a silenced greeting is dropped without moving the phone.
  if (silenced() || !sonicLogoEnabled.value) return
  // It greets before the module comes by itself.
  if (!window.SoundUtils) await loadScript(soundModule)
  await play('sonic logo', sounds => sounds.playSonicLogo())
}

/**
 * What this device plays, and the sounds of the interface. A silenced sound moves the phone instead; nobody has to
 * check anything before playing one.
 */
export const useSound = () => ({
  muted,
  callSoundsMuted,
  giftMuted,
  sonicLogoEnabled,
  ambientEnabled,
  hapticOnly,
  isMuted: () => muted.value,
  setMuted,
  setCallMuted,
  setGiftMuted,
  setSonicLogoEnabled,
  setAmbientEnabled,
  setHapticOnly,
  toggleMute,
  toggleCallMute,
  syncWithBackend,
  playMessageSound,
  playNotificationSound,
  playMatchSound,
  playInviteSound,
  playGiftSound,
  playErrorSound,
  playSonicLogo,
})
