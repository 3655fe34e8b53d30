import { preferredDuel } from '#core/games/curation.ts'
import { useToast } from '#ui/useToast.ts'
import { duelGames } from '../games.ts'
import { state } from '../state.ts'
import { getOnlineCount } from './counts.ts'
import { search, startSearch, stopSearch } from './search.ts'

/** Looks for an opponent in any game, or gives that up. */
export async function toggleQuickPlay() {
  if (!window.QuickMatchPresence) return useToast().show('Matchmaking unavailable — reload the page', 'error')
  if (search.status !== 'idle') return stopSearch()
  const games = duelGames()
  const preferred = preferredDuel(games, getOnlineCount, state.popularPlays)
  if (games.length)
    await startSearch(
      'page',
      games.map(({ id }) => id),
      preferred,
    )
}
