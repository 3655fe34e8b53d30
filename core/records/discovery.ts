import type { VerificationBadges } from './people.ts'
import type { TrustTier } from './profile.ts'

export type ActivityStatus = 'online' | 'active_today' | 'this_week'
export type OnlineStatus = 'online' | 'idle' | 'offline' | 'in_call'

/** What a search asks for. An absent field restricts nothing. */
export interface DiscoverySearchRequest {
  min_age?: number
  max_age?: number
  /** Miles. */
  max_distance?: number
  min_distance?: number
  genders?: string[]
  /** 0 to 100. */
  min_reputation?: number
  relationship_goals?: string[]
  activity_status?: ActivityStatus
  body_types?: string[]
  smokings?: string[]
  drinkings?: string[]
  religions?: string[]
  ethnicities?: string[]
  languages?: string[]
  education_levels?: string[]
  /** "Yes", "No". */
  has_kids?: string[]
  wants_kids?: boolean
  liveness_verified_only?: true
  latitude?: number
  longitude?: number
  /** Part of a name, at least two letters: whoever is looked for is found, wished for or not. */
  nickname_query?: string
}

export interface DiscoverySearchResult {
  users?: DiscoveryUserCard[]
  /** What hid people, when nobody was found. */
  filter_hints?: FilterHint[]
  total_count?: number
}

/** One person of a search's result. */
export interface DiscoveryUserCard {
  profile_secure_id?: string
  nickname?: string
  nick_name?: string
  age?: number | null
  /** Miles. */
  distance?: number | null
  fuzzy_distance?: string | null
  city?: string | null
  distance_label?: string | null
  bio?: string | null
  looking_for?: string | null
  profile_photo?: string | null
  photo_urls?: string[]
  photos?: (string | { photo_url: string })[]
  explorer_video_url?: string | null
  explorer_video_thumbnail_url?: string | null
  reputation_score?: number
  trust_tier?: TrustTier
  verification_badges?: Partial<VerificationBadges>
  is_verified?: boolean
  online?: boolean
  online_status?: OnlineStatus
  status?: OnlineStatus
  last_active?: string | null
  has_conversation?: boolean
  has_liked?: boolean
  is_match?: boolean
  has_pending_invitation?: boolean
  allow_direct_message?: boolean
  allow_direct_call?: boolean
  /** What a caller must give first; 0 for nothing. */
  call_gift_min_cents?: number
  gifts_received_count?: number
  shared_parties?: (string | { title: string })[]
  shared_events?: (string | { name: string })[]
  mutual_parties?: (string | { title: string })[]
  has_party_heatmap?: boolean
  shared_interest_names?: string[]
  shared_interests?: number
  /** Percent. */
  compatibility_score?: number
  persona_labels?: string[]
  /** 0 to 1. */
  persona_match_strength?: number
  is_boosted?: boolean
  location?: string | null
}

/** One person of the mutual matches or of the likes received. */
export interface MatchListEntry
  extends Pick<
    DiscoveryUserCard,
    | 'profile_secure_id'
    | 'nickname'
    | 'age'
    | 'profile_photo'
    | 'reputation_score'
    | 'trust_tier'
    | 'verification_badges'
    | 'online'
    | 'online_status'
    | 'status'
    | 'last_active'
    | 'gifts_received_count'
  > {
  user_id: number
  /** The same id by an older name. */
  other_user_id?: number
  /** Miles. */
  distance?: number | string | null
  photos: { photo_url: string }[]
  /** Older than `online_status`: somebody is in a call. */
  inCall?: boolean
}

export interface FilterHint {
  filter_key: string
  label: string
  description: string
  /** How many people the change would add. */
  potential_count: number
  /** "setting" when switching off the setting `setting_key` helps. */
  action?: string
  setting_key?: string
}

/** Whether somebody is there, as the batch reply and the event `user_status_changed` tell it. */
export interface PresenceStatus {
  profile_secure_id?: string
  status?: OnlineStatus
  online?: boolean
  last_active?: string | null
  last_seen?: string | null
}
/** Realtime event `user_status_changed`. */
export interface UserStatusChange extends PresenceStatus {
  user_id: number
}

export interface SavedSearch {
  id: number | string
  search_name: string
  search_criteria: Record<string, unknown>
  created_date?: string
}

/** Whether the person's own profile is shown to more people for a while. */
export interface ExplorerBoostStatus {
  is_active: boolean
  seconds_remaining: number
}
