import { shallowReactive } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import type { GameId, MatchReady } from '#core/records/games.ts'

const nothing = () => ({
  status: 'idle' as 'idle' | 'searching' | 'matched' | 'timedout' | 'error',
  /** The person asked for a match and has neither got one nor given up. A time-out leaves it set. */
  openToPlay: false,
  /** Of the current or last search, until that is cancelled. */
  gameIds: [] as GameId[],
  /** People searching, by game. */
  counts: {} as Partial<Record<GameId, number>>,
  /** People searching for any game. Whoever searches several counts once. */
  total: 0,
  playersOnline: 0,
  /** Time in the queue as the backend counts it. */
  waitingSeconds: 0,
  /** Why the last search didn't start. */
  errorMsg: '',
  /** Found, and neither played nor declined yet. */
  pendingMatch: null as MatchReady | null,
  /** A screen that opens found matches by itself sets it while it shows: then nobody else asks the person. */
  autoNavigate: false,
  elapsedSeconds: 0,
  /** What ended the last search: a lost connection, or that nobody came. */
  endReason: null as 'connection' | 'empty' | null,
  /** The search covers all games that it may. */
  widened: false,
  /** The search may last longer, since the person does something else meanwhile. */
  backgrounded: false,
  /** Games whose searchers the person wants to be told of. */
  watching: [] as GameId[],
})

/** The one quick match of this app. */
export const state = shallowReactive(nothing())
export const change = (changes: Partial<typeof state>) => Object.assign(state, changes)
atSessionEnd(() => change(nothing()))

/** Matches that the search took: they are offered or opened by it, and by nobody else. */
export const claimed = new Set<string>()
export const isQuickMatchClaimed = (matchId: string): boolean => claimed.has(matchId)

/** Callers may name one game or several. */
export const listOf = (games: GameId | GameId[]): GameId[] => [games].flat().filter(Boolean)
