import type { TrustTier } from './profile.ts'

/** Where somebody's request to join stands. "invited": the host asked them. */
export type PartyRequestStatus = 'pending' | 'approved' | 'declined' | 'waitlist' | 'invited'

export interface PartyGiftItem {
  virtual_item_id: number
  emoji: string
  name: string
  price_cents: number
}

export interface PartyMedia {
  media_id: number
  media_url: string
  media_type: 'image' | 'video'
  is_primary: boolean
}

/**
 * A party as its caller may see it. Lists leave fields out, and some name them otherwise:
 * readers take the second name where the first is missing.
 */
export interface Party {
  party_id: number
  id?: number
  party_title: string
  name?: string
  description?: string | null
  party_type?: string | null
  type?: string | null
  vibe_tags?: string[]
  music_genres?: string[]
  primary_vibe?: string | null
  vibe?: string | null
  bring_items?: string[]
  media?: PartyMedia[]
  /** The main picture, in short lists. */
  media_url: string | null
  location?: { name: string } | null
  /** A local time at the party, without a zone: "2025-03-08T21:00:00". */
  party_date: string | null
  date?: string | null
  party_end_date?: string | null
  /** The zone of both times, for example "America/New_York". */
  timezone?: string | null
  /** For the host and approved guests only, like the contacts and the exact position. */
  address: string | null
  neighborhood?: string | null
  city?: string | null
  latitude?: number | null
  longitude?: number | null
  lat?: number | null
  lng?: number | null
  distance_miles?: number | null
  distance?: number | null
  max_guests?: number | null
  current_guests_count?: number
  attendee_count: number
  age_requirement_min?: number | null
  age_requirement_max?: number | null
  require_verified_guests?: boolean
  contact_phone?: string | null
  contact_email?: string | null
  is_invite_only?: boolean
  is_exclusive: boolean
  is_past?: boolean
  /** What a guest pays before the host can approve them. */
  required_gift_item?: PartyGiftItem | null
  checkin_count?: number
  broadcasts_used?: number

  host_profile_secure_id?: string
  host_nickname?: string
  host_name?: string
  host_avatar_url?: string | null
  host_is_verified?: boolean
  host_trust_tier?: TrustTier | null
  /** 0 to 100. */
  host_reputation?: number | null
  host_gifts_received_count?: number

  // What the caller is to this party.
  is_host?: boolean
  is_approved_guest?: boolean
  user_request_status?: PartyRequestStatus | null
  join_request_status?: PartyRequestStatus | null
  waitlist_position?: number | null
  user_entry_gift_paid?: boolean
  user_checked_in?: boolean
  is_favorited?: boolean

  // Names of older records.
  PartyId?: number
  PartyName?: string
  PartyDate?: string
  Address?: string
  MediaUrl?: string
  AttendeeCount?: number
}

/** Body of POST `/api/party/nearby`. No place: everywhere. */
export interface NearbyRequest {
  latitude?: number
  longitude?: number
  radius_miles: number
  /** What to find in titles and the like. */
  keyword?: string | null
  party_type?: string | null
  /** First and last time by the clocks at the party, as `party_date` has it. */
  date_from?: string | null
  date_to?: string | null
  vibe_tags?: string[] | null
  music_genres?: string[] | null
  age_requirement_min?: number | null
  age_requirement_max?: number | null
}

export interface MyPartiesReply {
  hosted_parties?: Party[]
  invited_parties?: Party[]
}

/** The app reads one list, the site the other; they are the same. */
export interface FavoritePartiesReply {
  favorites?: Party[]
  parties?: Party[]
}

/**
 * Body of POST `/api/party/create`, and with `party_id` of PUT `/api/party/update`. A change replaces everything:
 * what is left out is none from then on, but tags and genres, which the site's form doesn't know, stay.
 */
export interface PartyCreateRequest {
  party_title: string
  description?: string | null
  party_type: string
  party_date: string
  party_end_date?: string | null
  timezone: string
  address: string
  latitude?: number | null
  longitude?: number | null
  max_guests?: number | null
  age_requirement_min?: number | null
  age_requirement_max?: number | null
  require_verified_guests: boolean
  vibe_tags?: string[]
  music_genres?: string[]
  bring_items: string[]
  required_gift_item_id?: number | null
  is_invite_only: boolean
  contact_phone?: string | null
  contact_email?: string | null
}

export interface PartyJoinRequest {
  request_id: number
  requester_nickname: string
  request_message?: string | null
  status: PartyRequestStatus
}

/** Answer to a request to join. */
export interface PartyJoinReply {
  request: {
    request_id: number
    status?: PartyRequestStatus
    waitlist_position?: number
    /** The entry gift was taken with the request. */
    gift_sent?: boolean
  }
}

/** Answer to accepting or declining an invitation. */
export interface PartyInvitationReply {
  success?: boolean
  /** Why not. */
  detail?: string
}

/** Answer to a check-in. */
export interface PartyCheckinReply {
  success?: boolean
  /** Guests checked in, the caller included. */
  checkin_count?: number
  /** Why not. */
  detail?: string
}

export interface PartyBroadcastReply {
  broadcast?: { broadcasts_used?: number; recipient_count?: number }
}

export interface PartyStory {
  media_id: number
  media_url?: string | null
  uploader_nickname: string
  created_at: string
}

export interface PartyPhoto {
  gallery_id: number
  media_url: string
  caption?: string | null
  is_host_photo: boolean
  uploader_id: number
  uploader_nickname?: string
}
