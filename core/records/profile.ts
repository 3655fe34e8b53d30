export type TrustTier = 'trusted' | 'established' | 'building' | 'new' | 'at_risk'

export interface ProfilePhoto {
  id?: number
  photo_url: string
  is_primary: boolean
}

/** The signed-in person's own profile, as `/api/profile/me` sends it. */
export interface OwnProfile {
  user_id: number
  profile_secure_id: string
  nick_name: string
  full_name?: string | null
  email: string
  phone?: string | null
  age?: number | null
  gender?: 'Male' | 'Female' | 'Non-binary' | 'Other' | null
  created_date?: string
  primary_photo_url?: string | null
  /** The same in older records. */
  photo_url?: string | null
  photos?: ProfilePhoto[]
  explorer_video_url?: string | null
  explorer_video_thumbnail_url?: string | null
  bio?: string | null
  looking_for?: string | null
  career?: string | null
  interests?: string[]
  height?: number | null
  weight?: number | null
  ethnicity?: string | null
  body_type?: string | null
  language?: string | null
  relationship_status?: string | null
  has_kids?: string | null
  want_kids?: boolean | null
  education_level?: string | null
  smoking?: string | null
  drinking?: string | null
  religion?: string | null
  min_age?: number | null
  max_age?: number | null
  /** Miles. */
  max_distance?: number | null
  latitude?: number | null
  longitude?: number | null
  /** 0 to 100. */
  reputation_score?: number
  trust_tier?: TrustTier
  is_verified_identity?: boolean
  liveness_verified?: boolean
  email_verified?: boolean
  phone_verified?: boolean
  age_verified?: boolean
  verification_provider?: string | null
  verified_date_time?: string | null
  mfa_enabled?: boolean
  has_password?: boolean
  has_google_linked?: boolean
  has_facebook_linked?: boolean
  onboarding_completed?: boolean
  needs_tos_acceptance?: boolean
  is_admin?: boolean
  show_online_status?: boolean
  /** With how many people the person has talked. */
  conversation_count?: number
}

/** Reply of `/api/profile/interests/me`. A change may leave lists out: they stay. */
export interface ProfileInterests {
  id: number
  user_id: number
  interests: string[]
  hobbies: string[]
  music_genres: string[]
  movie_genres: string[]
  sports: string[]
}

/** What plays on somebody's card in the explorer: a clip or, without one, a still picture. */
export type DiscoveryVisual = Pick<OwnProfile, 'explorer_video_url' | 'explorer_video_thumbnail_url'>

/** A ready-made visual to choose from. */
export interface MediaSample {
  id: number | string
  label: string
  /** "Lifestyle", "Animated", "Cover Image" or something newer. */
  category: string
  /** "thumbnail" is a still picture, "animated" a drawn clip, everything else a filmed one. */
  type: string
  thumbnail_url: string
  video_url?: string | null
}
