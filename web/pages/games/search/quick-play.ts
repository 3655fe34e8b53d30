/*
 * Switches the shared search on for all duel games at once, or off again.
 */
import { preferredDuel } from '#core/games/curation.ts'
import { popular } from '#core/games/own-games.ts'
import { useToast } from '#ui/useToast.ts'
import { duelGames } from '../games.ts'
import { getOnlineCount } from './counts.ts'
import { search, startSearch, stopSearch } from './search.ts'

/** Looks for an opponent in any game, or gives that up. */
export async function toggleQuickPlay() {
  if (!window.QuickMatchPresence) return useToast().show('Matchmaking unavailable — reload the page', 'error')
  // Stops whatever search is under way, even one begun in a lobby or a challenge, and also one
  // that is already "found".
  if (search.status !== 'idle') return stopSearch()
  const games = duelGames()
  // Until the popular games are loaded, an empty list stands in for them.
  const preferred = preferredDuel(games, getOnlineCount, popular.value.value ?? [])
  if (games.length)
    await startSearch(
      'page',
      games.map(({ id }) => id),
      preferred,
    )
}
