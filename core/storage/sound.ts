/** Keys of local storage for sound; the settings of the app and of the site write them. */
export const soundKeys = {
  /** "true" while interface sounds are off. */
  muted: 'sound_muted',
  callsMuted: 'call_sounds_muted',
  giftsMuted: 'gift_sounds_muted',
  sonicLogo: 'sonic_logo_enabled',
  /** Set once the opening sound has been switched off on this device, as it is on every one at first. */
  sonicLogoAsked: 'sonic_logo_opt_in_policy_v1',
  /** Music of live rooms. */
  ambient: 'ambient_enabled',
  /** "true": the phone moves where a sound would play. */
  hapticOnly: 'haptic_only_mode',
  /** A number from 0 to 1, as text. */
  ringtoneVolume: 'ringtone_volume',
} as const
