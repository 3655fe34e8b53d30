/*
 * Lists which fields of a profile and of the settings may be written, each with its type, and
 * applies changes to a person's settings. The lists are held against the record types at type
 * checking, which refuses a misspelt name or a missing setting. `changeSettings` doesn't consult
 * them, so its caller has to pass changes that are already checked.
 */
import type { OwnProfile } from '#core/records/profile.ts'
import type { UserSettings } from '#core/records/settings.ts'
import type { FieldType } from './kit.ts'
import type { Person } from './world.ts'

/**
 * `Required` makes each key of the record mandatory, so leaving one out is an error unless the use
 * allows it, as `Partial` does for the profile.
 */
type Spec<T> = { [K in keyof Required<T>]: `${FieldType}?` }

/** What a person may write into their own profile. `null` clears a field. */
export const profileFields = {
  nick_name: 'text?',
  age: 'number?',
  gender: 'text?',
  bio: 'text?',
  looking_for: 'text?',
  career: 'text?',
  height: 'number?',
  weight: 'number?',
  ethnicity: 'text?',
  body_type: 'text?',
  language: 'text?',
  relationship_status: 'text?',
  has_kids: 'text?',
  want_kids: 'flag?',
  education_level: 'text?',
  smoking: 'text?',
  drinking: 'text?',
  religion: 'text?',
  onboarding_completed: 'flag?',
} as const satisfies Partial<Spec<OwnProfile>>

/**
 * Complete but for `id`: a new key in `UserSettings` has to be added here as well to pass type
 * checking.
 */
export const settingsFields = {
  profile_visibility: 'text?',
  show_age: 'flag?',
  show_location: 'flag?',
  show_online_status: 'flag?',
  message_privacy: 'text?',
  explorer_call_policy: 'text?',
  call_gift_min_cents: 'number?',
  email_notifications: 'flag?',
  push_notifications: 'flag?',
  message_notifications: 'flag?',
  match_notifications: 'flag?',
  notify_likes: 'flag?',
  notify_date_invites: 'flag?',
  notify_party_invites: 'flag?',
  notify_gifts: 'flag?',
  notify_trust_updates: 'flag?',
  findme_nearby_alerts: 'flag?',
  quiet_hours_start: 'text?',
  quiet_hours_end: 'text?',
  quiet_hours_timezone: 'text?',
  sound_enabled: 'flag?',
  call_sounds_enabled: 'flag?',
  haptics_enabled: 'flag?',
  ringtone_volume: 'number?',
  gift_sounds_enabled: 'flag?',
  sonic_logo_enabled: 'flag?',
  spotlight_ambient_enabled: 'flag?',
  haptic_only_mode: 'flag?',
  ai_moderation_enabled: 'flag?',
  is_stealth_mode: 'flag?',
  show_on_leaderboard: 'flag?',
  explorer_show_in_search: 'flag?',
  explorer_paused: 'flag?',
  explorer_mode: 'text?',
  explorer_intent_match_only: 'flag?',
  explorer_hide_low_trust: 'flag?',
  explorer_first_message_policy: 'text?',
  explorer_hide_sugar_dating: 'flag?',
  explorer_show_risk_warnings: 'flag?',
  liveness_verified_only: 'flag?',
  preferred_gender: 'text?',
  min_age: 'number?',
  max_age: 'number?',
  max_distance: 'number?',
} as const satisfies Omit<Spec<UserSettings>, 'id'>

const SHARED = ['min_age', 'max_age', 'max_distance', 'show_online_status'] as const

/** Changes somebody's settings; the profile repeats a few of them. */
export function changeSettings({ settings, profile }: Person, changes: Partial<UserSettings>) {
  Object.assign(settings, changes)
  // `in` looks at the name and not the value, so null or false is carried over too. From `{
  // max_age: 40, show_age: false }` the profile takes only `max_age`. The settings are written
  // first because the new value is read from them.
  for (const name of SHARED) if (name in changes) Object.assign(profile, { [name]: settings[name] })
}
