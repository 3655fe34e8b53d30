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
  expires_at?: string
  raised_at?: string
}

export interface LiveSession extends Partial<LiveGoal> {
  live_session_id: number
  host_profile_secure_id: string
  host_nickname: string
  host_avatar_url: string | null
  /** 0 to 100. */
  host_trust_score: number | null
  title: string
  /** "solo" when absent. */
  format?: 'solo' | 'multi' | 'audio' | 'date'
  max_guests?: number | null
  audience_type: 'public' | 'verified' | 'matches' | 'friends' | 'private'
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
  is_party_host?: boolean
  host_party_id?: number | null
  party_media_preview?: { media_id: number; media_url: string }[]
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

export interface LiveChatMessage {
  profile_secure_id: string
  nickname: string
  text: string
  msg_id: string
  verified_guest?: boolean
  is_vip_gold?: boolean
}
/** To the sender of a line that was refused, or that nobody else sees. */
export interface LiveChatAck {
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
  item_tier: 'float' | 'banner' | 'takeover'
  item_emoji: string
  item_name: string
  item_cents: number
  item_glow?: string
  item_g2?: string
  sender_nickname: string
  sender_avatar_url?: string | null
}
export interface LiveGiftSent {
  new_balance_cents: number
  new_balance_formatted: string
  item_name: string
  item_emoji: string
}
export interface LiveGiftError extends Partial<LiveNotice> {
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
