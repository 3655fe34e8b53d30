import type { OnlineStatus } from './discovery.ts'
import type { ProfilePhoto, TrustTier } from './profile.ts'
import type { CallPolicy } from './settings.ts'

/** Another person's profile, as `/api/profile/public/{profile_secure_id}` sends it. */
export interface PublicProfile {
  user_id: number
  profile_secure_id: string
  nickname: string
  nick_name: string
  age: number | null
  gender: string | null
  bio: string | null
  looking_for: string | null
  career: string | null
  interests: string[]
  interest_names?: string[]
  /** Kilometres from whoever asks. */
  distance_km?: number | null
  /** Centimetres. */
  height: number | null
  body_type: string | null
  education_level: string | null
  relationship_status: string | null
  smoking: string | null
  drinking: string | null
  religion: string | null
  language: string | null
  ethnicity: string | null
  has_kids: string | null
  want_kids: boolean | null
  profile_photo: string | null
  primary_photo_url: string | null
  avatar_url: string | null
  photos: ProfilePhoto[]
  reputation_score: number
  trust_tier: TrustTier
  verification_badges: VerificationBadges
  is_verified_identity: boolean
  is_rose_king: boolean
  gifts_received_count: number
  allow_direct_message: boolean
  allow_direct_call: boolean
  explorer_call_policy: CallPolicy
  call_gift_min_cents: number
  /** Towards whoever asks; a backend may leave these out. */
  online_status?: OnlineStatus
  distance_label?: string | null
  compatibility_score?: number
  /** Those in common, or how many there are. */
  shared_interests?: string[] | number
}

export interface VerificationBadges {
  email: boolean
  phone: boolean
  liveness: boolean
  gov_id: boolean
}

/** A like or a pass. */
export interface ProfileInteraction {
  target_profile_secure_id: string
  interaction_type: 'like' | 'dislike'
  source?: string
  source_context_id?: number | string
}
export interface InteractionReply {
  /** "match" when this like made the liking mutual. */
  status: 'match' | 'liked' | 'passed'
  shared_interest_names: string[]
  target_nickname: string
}
export interface LikeState {
  has_liked: boolean
  is_match: boolean
}
