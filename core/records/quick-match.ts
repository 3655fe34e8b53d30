import type { GameId, MatchReady } from './games.ts'

/** Who searches for a game of quick match. */
export interface QuickMatchCounts {
  /** People searching, by game. */
  counts: Partial<Record<GameId, number>>
  /** Distinct people searching: whoever searches several games counts once. */
  total: number
  players_online: number
  /** Games whose searchers the person asked to be told of. */
  watching: GameId[]
}

/** Reply to a heartbeat of a search. `expired` is the only sign that the place in the queue is lost. */
export interface QuickMatchHeartbeatReply extends QuickMatchCounts {
  status: 'searching' | 'expired'
  waiting_seconds: number
}

export interface QuickMatchEnqueueReply extends Partial<MatchReady> {
  status: 'matched' | 'searching'
}

/** A search that goes on from page to page, as local storage keeps it. */
export interface QuickMatchIntent {
  game_ids: GameId[]
  preferred: GameId | null
  /** When the search was started, in milliseconds since the epoch. */
  at: number
  /** Whose search it is, so that the next person on this browser doesn't go on with it. */
  user?: string
}
