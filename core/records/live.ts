import type { GiftTier } from './gifts.ts'

/** The backend sends numbers; a page may only know the text in its address. */
export type LiveSessionId = number | string

/** A community goal in coins. An empty title, or a target of 0, means none. */
export interface LiveGoal {
  goal_title: string
  goal_coin_target: number
  current_coin_count: number
  goal_reached?: boolean
}

/** Somebody who is on the stage, invited to it, or has raised a hand. */
export interface StageGuest {
  profile_secure_id: string
  name: string
  /** The same as `name`, as the site reads it. */
  nickname?: string
  expires_at?: string
  raised_at?: string
}

export type LiveFormat = 'solo' | 'multi' | 'audio' | 'date'
export type LiveAudience = 'public' | 'verified' | 'matches' | 'friends' | 'private'

export interface LiveSession extends Partial<LiveGoal> {
  live_session_id: number
  host_profile_secure_id: string
  host_nickname: string
  host_avatar_url: string | null
  /** 0 to 100. */
  host_trust_score: number | null
  title: string
  /** "solo" when absent. */
  format?: LiveFormat
  max_guests?: number | null
  audience_type: LiveAudience
  video_enabled: boolean
  trailer_video_url?: string | null
  vibe_music_url?: string | null
  /** Whatever is neither "paused" nor "ended" is live. */
  status: string
  started_at: string
  paused_at?: string | null
  ended_at?: string | null
  viewer_count: number
  guests?: StageGuest[]
  pending_guests?: StageGuest[]
  requests?: StageGuest[]
  guest_nickname?: string | null
  /** Of an audio room. */
  mood?: string | null
  /** Whoever is on the stage, the host first. */
  participants?: { nickname: string; is_host: boolean }[]
  goal_achieved_at?: string | null
  /** What a request to the host's spotlight costs. */
  vip_request_coins?: number
  is_party_host?: boolean
  host_party_id?: number | null
  party_media_preview?: { media_id: number; media_url: string }[]
}

export interface ActiveLiveSessions {
  sessions: LiveSession[]
  total_count: number
}

/** What a host chose before going live. */
export interface LiveSessionCreateRequest {
  title: string | null
  video_enabled: boolean
  format: LiveFormat
  audience_type: LiveAudience
  tags: string[]
  gifts_enabled: boolean
  mod_verified_only: boolean
  mod_slow_mode: boolean
  mod_filter_rude: boolean
  mod_no_links: boolean
  max_guests: number | null
  mood: string | null
  vibe_id: string | null
  invited_guest_psid: string | null
}

/** Somebody who watches, as the host sees them. */
export interface LiveViewer {
  profile_secure_id: string
  nickname: string
  avatar_url: string | null
  /** 0 to 100. */
  trust_score: number | null
  joined_at: string
  is_match: boolean
  is_following: boolean
  verified?: boolean
  note?: string
  meta?: string
}

/** The numbers of a session, for its host. */
export interface LiveSessionSummary {
  /** The session itself is no longer told once it has ended. */
  format?: LiveFormat
  duration_seconds: number
  peak_viewers: number
  peak_listeners: number
  hearts_count: number
  gifts_total_coins: number
  speakers_count: number
  chemistry_score: number | null
  messages_count: number
  new_matches_count: number
  top_fans: { nickname: string; profile_secure_id: string }[]
}

/** Where a session's sound and pictures meet, and the right to enter. */
export interface MediaRoomToken {
  url: string
  token: string
}

/** A paid request that the host may put into the spotlight. */
export interface VipRequest {
  content: string
  /** For the host's eyes only. */
  secret_note?: string
  /** Made for one request. Whether the service knows a second try by it is not certain. */
  client_id?: string
}

// What a window sends.

export interface LiveRoom {
  session_id: LiveSessionId
}
export interface LiveLine extends LiveRoom {
  text: string
  /** Made by the sender, to know the own line when it comes back. */
  msg_id: string
}
export interface LiveGiftRequest extends LiveRoom {
  item_id: number
  tip_coins: number
  /** Made for one gift, to know its answer. Whether the service knows a second try by it is not certain. */
  client_id?: string
  /** Somebody on the stage in place of the host. */
  target_profile_secure_id?: string
}
export interface LiveGuestResponse extends LiveRoom {
  accept: boolean
}
export interface LiveTarget extends LiveRoom {
  target_profile_secure_id: string
}

// What the backend tells.

export interface LiveNotice {
  session_id: number
}
/** Something about one person of the room. */
export interface LivePersonNotice extends LiveNotice {
  profile_secure_id: string
}
export interface LiveGuestNotice extends LivePersonNotice {
  name: string
}
export interface LiveJoinAck extends Partial<LiveNotice> {
  /** "rejected" when refused, as with any `error`. */
  status?: string
  error?: string
  host_online?: boolean
  verified_guest?: boolean
}
export interface LiveViewerJoined extends LiveNotice {
  viewer_nickname: string
  verified_guest?: boolean
  /** Only looks at the preview in the list. */
  feed_only?: boolean
}
export interface LiveViewerCount extends LiveNotice {
  count: number
}
export interface LiveSessionEnd extends LiveNotice {
  /** "host_ended" when absent. */
  reason?: 'admin_action' | 'timeout' | 'host_ended'
}

export interface LiveChatMessage extends Partial<LiveNotice> {
  profile_secure_id: string
  nickname: string
  text: string
  msg_id: string
  verified_guest?: boolean
  is_vip_gold?: boolean
}
/** To the sender of a line that was refused, or that nobody else sees. Any other line comes back as a message. */
export interface LiveChatAck extends Partial<LiveNotice> {
  msg_id: string
  status?: string
  reason?: string
  shadow?: boolean
}

export type LiveGoalChange = LiveNotice & LiveGoal
export interface LiveGoalProgress extends LiveGoalChange {
  animation_type?: string
  item_emoji?: string
  gifter_nickname?: string
}

/** A gift as everybody in the room sees it. */
export interface LiveGiftEvent extends LiveNotice {
  item_key: string
  item_tier: GiftTier
  item_emoji: string
  item_name: string
  item_cents: number
  item_glow?: string
  item_g2?: string
  sender_nickname: string
  sender_avatar_url?: string | null
}
export interface LiveGiftSent extends Partial<LiveNotice> {
  client_id?: string
  new_balance_cents: number
  new_balance_formatted: string
  item_name: string
  item_emoji: string
}
export interface LiveGiftError extends Partial<LiveNotice> {
  client_id?: string
  /** For example "insufficient_balance". */
  reason?: string
  message?: string
}
export interface LiveGiftReceived extends LiveNotice {
  sender_nickname: string
  item_name: string
}
export interface LiveHostGift extends LiveGiftReceived {
  session_earned_total: number
  earned_cents: number
  item_emoji: string
  item_glow?: string
  item_g2?: string
  sender_avatar_url?: string | null
  sender_profile_secure_id: string
}

/** A viewer likes the host. */
export interface LiveMatchRequest extends LiveNotice {
  sender_profile_secure_id: string
  sender_nickname: string
  sender_photo_url?: string | null
  shared_interest_names?: string[]
}
export interface StageInvite extends LiveNotice {
  host_profile_secure_id: string
  host_name: string
  viewer_count: number
  expires_at: string
}

export interface LiveVipChat {
  sender_profile_secure_id: string
  sender_nickname: string
  pin_duration_seconds: number
}
