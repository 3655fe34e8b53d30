/*
 * Holds the fixed choices that settings can offer: who finds a profile, which sounds and
 * vibrations are on, and which time zone quiet hours follow. It is plain data without logic. The
 * visibility values and the switch keys are spelled as in `UserSettings`, so a chosen one can
 * serve directly as a setting's value or name, while labels, icons and descriptions are only for
 * display.
 */
import type { UserSettings } from '../records/settings.ts'

/** Who can find somebody. */
export const visibilities: {
  /**
   * What is stored, which can differ from the label: "friends" is shown as "Verified Only". The
   * type rejects a value that the settings record doesn't know.
   */
  value: UserSettings['profile_visibility']
  label: string
  description: string
  icon: string
}[] = [
  { value: 'public', label: 'Public', description: 'Everyone can see your profile', icon: 'public' },
  {
    value: 'friends',
    label: 'Verified Only',
    description: 'Only verified users find you in search',
    icon: 'verified',
  },
  {
    value: 'private',
    label: 'Hidden',
    description: "You won't appear in search results",
    icon: 'visibility_off',
  },
]

/** What is heard and felt. */
export const soundSwitches = {
  sound_enabled: { icon: 'volume_up', name: 'Notification Sounds' },
  call_sounds_enabled: { icon: 'ring_volume', name: 'Call Sounds' },
  haptics_enabled: { icon: 'vibration', name: 'Haptic Feedback' },
  gift_sounds_enabled: { icon: 'card_giftcard', name: 'Gift Sounds' },
  sonic_logo_enabled: {
    icon: 'music_note',
    name: 'App Opening Sound',
    reason: 'Optional sound after opening the app',
  },
  spotlight_ambient_enabled: {
    icon: 'spatial_audio',
    name: 'Live Ambient',
    reason: 'Music during live sessions',
  },
  haptic_only_mode: {
    icon: 'vibration',
    name: 'Haptic-Only Mode',
    reason: 'Replace sounds with vibration',
  },
}
/**
 * Derived from the keys above, so a new entry there widens this type by itself. Each key is a
 * yes-or-no setting; `ringtone_volume`, a number, is not among them.
 */
export type SoundSwitch = keyof typeof soundSwitches

/** Whose clock quiet hours go by. */
export const timeZones = [
  { value: 'UTC', label: 'UTC' },
  { value: 'America/New_York', label: 'Eastern (New York)' },
  { value: 'America/Chicago', label: 'Central (Chicago)' },
  { value: 'America/Denver', label: 'Mountain (Denver)' },
  { value: 'America/Los_Angeles', label: 'Pacific (Los Angeles)' },
  { value: 'America/Anchorage', label: 'Alaska (Anchorage)' },
  { value: 'Pacific/Honolulu', label: 'Hawaii (Honolulu)' },
  { value: 'Europe/London', label: 'London' },
  { value: 'Europe/Paris', label: 'Paris / Berlin' },
  { value: 'Europe/Helsinki', label: 'Helsinki' },
  { value: 'Asia/Dubai', label: 'Dubai' },
  { value: 'Asia/Kolkata', label: 'Mumbai (Kolkata)' },
  { value: 'Asia/Bangkok', label: 'Bangkok' },
  { value: 'Asia/Shanghai', label: 'Beijing / Shanghai' },
  { value: 'Asia/Tokyo', label: 'Tokyo' },
  { value: 'Asia/Seoul', label: 'Seoul' },
  { value: 'Australia/Sydney', label: 'Sydney' },
  { value: 'Pacific/Auckland', label: 'Auckland' },
]
