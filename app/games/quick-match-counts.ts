import { fetchCounts as askCounts } from '#core/games/api.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import type { GameId } from '#core/records/games.ts'
import type { QuickMatchCounts } from '#core/records/quick-match.ts'
import { whoIsHere } from '../session/who-is-here.ts'
import { unwatchGames, watchGames } from './api.ts'
import { listOf, state } from './quick-match-state.ts'

/** Milliseconds. */
const POLL = 5000

let poll: ReturnType<typeof setInterval> | undefined
/** A change of the watched games is on its way. */
let watchBusy = false

export function applyCounts({ counts, total, players_online, watching }: Partial<QuickMatchCounts>) {
  if (counts) state.counts = counts
  if (typeof total === 'number') state.total = total
  if (typeof players_online === 'number') state.playersOnline = players_online
  // Until a change has arrived, the backend tells of what was before.
  if (Array.isArray(watching) && !watchBusy) state.watching = watching
}

export async function fetchCounts(): Promise<void> {
  const asking = whoIsHere()
  const reply = await askCounts().catch(() => null)
  if (reply && asking === whoIsHere()) applyCounts(reply)
}

/** Keeps the counts fresh until `stopPolling`. A search does that by itself. */
export function startPolling(): void {
  if (state.status === 'searching') return
  void fetchCounts()
  poll ??= setInterval(() => document.hidden || void fetchCounts(), POLL)
}
export function stopPolling(): void {
  clearInterval(poll)
  poll = undefined
}

/** Asks to be told when somebody looks for one of these games. */
export async function startWatch(games: GameId | GameId[]): Promise<'watching' | 'error'> {
  const game_ids = listOf(games)
  if (!game_ids.length || watchBusy) return 'error'
  const asking = whoIsHere()
  watchBusy = true
  try {
    const reply = await watchGames(game_ids)
    if (asking === whoIsHere()) state.watching = Array.isArray(reply.game_ids) ? reply.game_ids : game_ids
    return 'watching'
  } catch {
    return 'error'
  } finally {
    watchBusy = false
  }
}

/** `error`: the backend goes on telling. */
export async function stopWatch(): Promise<'idle' | 'error'> {
  if (watchBusy) return 'idle'
  const before = state.watching
  const asking = whoIsHere()
  watchBusy = true
  state.watching = []
  try {
    await unwatchGames()
    return 'idle'
  } catch {
    if (asking === whoIsHere()) state.watching = before
    return 'error'
  } finally {
    watchBusy = false
  }
}

atSessionEnd(() => {
  stopPolling()
  watchBusy = false
})
