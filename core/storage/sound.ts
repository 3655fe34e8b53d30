/** Keys of local storage for sound; the settings of the app and of the site write them. */
export const soundKeys = {
  /** "true" while interface sounds are off. */
  muted: 'sound_muted',
  /** A number from 0 to 1, as text. */
  ringtoneVolume: 'ringtone_volume',
} as const
