/*
 * Holds the choices that the preferences page offers, as pairs of stored value and label. Modes,
 * writers and callers take the type of their values from UserSettings, so a value that the
 * settings don't have won't compile.
 */
import type { UserSettings } from '#core/records/settings.ts'

interface Option<Value> {
  value: Value
  label: string
}

export const discoveryModeOptions: (Option<UserSettings['explorer_mode']> & {
  icon: string
  description: string
})[] = [
  {
    value: 'standard',
    icon: 'public',
    label: 'Standard',
    description: 'Balanced visibility to compatible members.',
  },
  {
    value: 'verified_only',
    icon: 'verified_user',
    label: 'Verified only',
    description: 'Only members with verified ID.',
  },
  {
    value: 'high_trust',
    icon: 'military_tech',
    label: 'High\u2011trust only',
    description: 'Verified + strong reputation score.',
  },
]

/**
 * The empty value stands for null in the record: formIn makes the one of the other, and
 * preferencesOf turns it back.
 */
export const genders: Option<string>[] = [
  { value: '', label: 'No preference' },
  { value: 'Female', label: 'Women' },
  { value: 'Male', label: 'Men' },
  { value: 'Both', label: 'Women and men' },
  { value: 'Everyone', label: 'Everyone' },
]
export const writers: Option<UserSettings['explorer_first_message_policy']>[] = [
  { value: 'everyone', label: 'Everyone' },
  { value: 'liked_only', label: 'People I liked' },
  { value: 'matches_only', label: 'Matches only' },
]
export const callers: Option<UserSettings['explorer_call_policy']>[] = [
  { value: 'everyone', label: 'Everyone' },
  { value: 'matches_only', label: 'Matches only' },
  { value: 'nobody', label: 'Nobody' },
  { value: 'gift_required', label: 'Whoever sends a gift first' },
]

/**
 * The order counts: Sunday is 0, as in Date's getDay.
 */
export const weekDayNames = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat']
