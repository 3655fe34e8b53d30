/** One of the eighteen games: the id that every address and event of the backend carries. */
export type GameId =
  | 'add-up'
  | 'sling-arrow'
  | 'busy-lanes'
  | 'pellet-maze'
  | 'duck-shoot'
  | 'tap-duel'
  | 'tap-race'
  | 'zereviz'
  | 'whodunit'
  | 'mirror-match'
  | 'fruit-slash'
  | 'racer'
  | 'lines'
  | 'mini-golf'
  | 'snake'
  | 'air-hockey'
  | 'artillery'
  | 'radevado'

/** What the relay tells of the other member of a match. Everything in it is theirs to choose: check before use. */
export interface MatchPeerProfile {
  match_id?: string
  user_id?: number
  display_name?: string
  /** 32 hexadecimal digits. */
  profile_secure_id?: string
  avatar_url?: string | null
}

/** Free data beside a score. The versus strip shows these three; a game may add its own. */
export interface MatchScoreMeta {
  level?: number
  lives?: number
  /** 0 to 1. */
  progress?: number
  [more: string]: unknown
}

/** Events of the match relay, as a member receives them. */
export interface MatchEvent {
  match_id: string
  user_id?: number
}
export interface MatchScoreEvent extends MatchEvent {
  score?: unknown
  meta?: unknown
}
export interface MatchInputEvent extends MatchEvent {
  action?: string
  /** Each game has messages of its own, and checks every field. */
  payload?: { [field: string]: unknown } | null
}
export interface MatchFinishEvent extends MatchEvent {
  final_score?: unknown
  meta?: unknown
}
export interface MatchLostEvent extends MatchEvent {
  /** `timeout` when this side noticed the silence by itself, `offline` when the silence is its own. */
  reason?: string
  gap_ms?: number
}
export interface MatchBlockedEvent extends MatchEvent {
  reason?: 'match_expired' | 'already_in_match' | (string & {})
}

/** A room in which up to `max_players` play one game together. */
export interface GameRoom {
  room_id: number | string
  /** Six characters, upper case. */
  room_code: string
  game_name: GameId
  max_players: number
  host_user_id: number
  players: { user_id: number; nick_name: string; is_host: boolean }[]
  /** Set by the start; everybody's game grows from it. */
  seed?: string | number | null
  status?: string
}

/** A challenge to somebody, also the rematch. */
export interface GameInviteRequest {
  invited_profile_secure_id: string
  game_name: string
  /** Up to 140 characters. */
  message?: string
  /** It becomes a message in the conversation of the two, too. */
  via_chat?: true
}

export interface GameInviteAcceptReply {
  match_id: string
  game: GameId
}

/**
 * A challenge in the lists of received and sent ones. The backend may send any of the names that a field has; of
 * several, the first one that says something counts.
 */
export interface GameInviteRow {
  id: number
  /** `pending` waits for an answer. */
  status: 'pending' | 'accepted' | (string & {})
  game_id?: GameId
  game_name?: GameId
  game_label?: string
  game?: string
  /** Received: who challenges. */
  from?: string
  sender_name?: string
  from_profile_secure_id?: string
  sender_profile_secure_id?: string
  sender_avatar?: string | null
  /** Sent: who is challenged. */
  to?: string
  recipient_name?: string
  opponent_name?: string
  to_profile_secure_id?: string
  recipient_profile_secure_id?: string
  recipient_avatar?: string | null
  /** Of the other person, in both lists. */
  avatar?: string | null
  is_my_turn?: boolean
  /** Accepted, and not over yet: where the two meet. */
  match_id?: string
}

/** `weekly` starts anew on Monday, 00:00 UTC; `matches` is the person and their mutual matches. */
export type LeaderboardScope = 'weekly' | 'matches' | 'all-time'
export interface LeaderboardRow {
  /** From 1. */
  rank: number
  user_id: number
  name: string
  avatar: string | null
  score: number
  played: number
  is_me: boolean
  change: number
  profile_secure_id: string | null
}

export interface GameStats {
  wins: number
  losses: number
  streak: number
  /** Up to 1 it is a fraction, above a percentage. */
  win_rate: number
  games_played: number
  compat_avg?: number
}

/** Distinct players of the last seven days. */
export interface GamePopularity {
  game: GameId
  plays?: number
}

/** Games between two people, seen from one of them. */
export interface HeadToHead {
  your_wins: number
  their_wins: number
  ties: number
  games: number
  streak: number
}

export interface MatchResult {
  /** `pending`: not final yet. */
  outcome: 'win' | 'loss' | 'tie' | 'abandoned' | 'pending'
  game_id: GameId
  game_label: string
  sparks_earned?: number
  your_score?: number | null
  opponent_score?: number | null
  opponent?: { profile_secure_id: string; nick_name: string; avatar?: string | null }
}

/** A game match that is ready to play. */
export interface MatchReady {
  match_id: string
  game: string
  opponent?: { nick_name?: string; avatar?: string | null }
}

/** A game challenge between two people. */
export interface GameInvite {
  id: string | number
  from: string
  avatar?: string | null
  from_profile_secure_id?: string
  game: string
  game_id?: string
  game_label?: string
}

/** What becomes of a challenge. */
export interface GameInviteNotice {
  id: string | number
}
export interface GameInviteDeclined extends GameInviteNotice {
  declined_by?: string
}
export interface GameNudge {
  from?: string
  game_label?: string
}

// What a member of a match sends; the relay passes the last four on.

export interface MatchRef {
  match_id: string
}
export interface MatchLeave extends MatchRef {
  /** Gives the match up; without it the place is kept for a moment. */
  intentional?: boolean
}
export interface MatchScore extends MatchRef {
  score: number
  meta: MatchScoreMeta | null
}
export interface MatchInput extends MatchRef {
  action: string
  payload: unknown
}
export interface MatchFinish extends MatchRef {
  final_score: number
  meta: MatchScoreMeta | null
}
