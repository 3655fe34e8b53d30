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
  // biome-ignore lint/suspicious/noExplicitAny: each game has messages of its own and checks every field
  payload?: any
}
export interface MatchFinishEvent extends MatchEvent {
  final_score?: unknown
  meta?: unknown
}
export interface MatchLostEvent extends MatchEvent {
  /** `timeout` when this side noticed the silence by itself. */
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
}
