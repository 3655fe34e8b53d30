export type CallPolicy = 'everyone' | 'matches_only' | 'nobody' | 'gift_required'

/** A person's settings, as `/api/profile/settings/me` sends and takes them. */
export interface UserSettings {
  /** Above 0 for a stored record. 0 marks defaults that stand in while the record could not be read. */
  id: number
  profile_visibility: 'public' | 'friends' | 'private'
  show_age: boolean
  show_location: boolean
  show_online_status: boolean
  message_privacy: 'everyone' | 'matches_only'
  explorer_call_policy: CallPolicy
  /** Smallest gift that a caller sends under "gift_required", in cents. */
  call_gift_min_cents: number
  email_notifications: boolean
  push_notifications: boolean
  message_notifications: boolean
  match_notifications: boolean
  notify_likes: boolean
  notify_date_invites: boolean
  notify_party_invites: boolean
  notify_gifts: boolean
  notify_trust_updates: boolean
  findme_nearby_alerts: boolean
  /** "22:30", or null. */
  quiet_hours_start: string | null
  quiet_hours_end: string | null
  quiet_hours_timezone: string | null
  sound_enabled: boolean
  call_sounds_enabled: boolean
  haptics_enabled: boolean
  /** 0 to 1. */
  ringtone_volume: number
  gift_sounds_enabled: boolean
  sonic_logo_enabled: boolean
  spotlight_ambient_enabled: boolean
  haptic_only_mode: boolean
  ai_moderation_enabled: boolean
  is_stealth_mode: boolean
  show_on_leaderboard: boolean
  explorer_show_in_search: boolean
  explorer_paused: boolean
  explorer_mode: 'standard' | 'verified_only' | 'high_trust'
  explorer_intent_match_only: boolean
  explorer_hide_low_trust: boolean
  explorer_first_message_policy: 'everyone' | 'liked_only' | 'matches_only'
  explorer_hide_sugar_dating: boolean
  explorer_show_risk_warnings: boolean
  liveness_verified_only: boolean
  preferred_gender: string | null
  min_age: number
  max_age: number
  /** Miles. */
  max_distance: number
}
