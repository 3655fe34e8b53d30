import { computed, shallowReactive } from 'vue'
import type { GameCatalogEntry } from '#core/globals/games.ts'
import { useToast } from '#ui/useToast.ts'
import { duelGames, gameOf, openGame } from '../games.ts'
import { loadCounts } from './counts.ts'
import { followSearch, search, startSearch, stopSearch } from './search.ts'

/** The room before a game: alone, with a stranger, or with somebody one knows. */
export const lobby = shallowReactive({
  lobbyGame: null as GameCatalogEntry | null,
  /** Whatever the other one wants to play. */
  lobbyAnyGame: false,
})
export const lobbySearching = computed(() => search.from === 'lobby' && search.status !== 'idle')
export const lobbyTimedOut = computed(() => search.lapsedIn === 'lobby')

export function openLobby(id: string) {
  const lobbyGame = gameOf(id)
  if (!lobbyGame) return
  followSearch()
  Object.assign(lobby, { lobbyGame, lobbyAnyGame: false })
  void loadCounts()
}

/** A search goes on: leaving isn't giving up. */
export function closeLobby() {
  lobby.lobbyGame = null
  followSearch()
}

export async function startQuickMatch() {
  const { lobbyGame: game, lobbyAnyGame: any } = lobby
  if (!game || lobbySearching.value) return
  const games = any ? duelGames().map(({ id }) => id) : [game.id]
  const hasStarted = await startSearch('lobby', games, any ? game.id : null)
  if (!hasStarted) useToast().show('Could not join matchmaking. Please try again.', 'error')
}
export const cancelQuickMatch = stopSearch

export function startSoloPlay() {
  const game = lobby.lobbyGame
  closeLobby()
  if (game) openGame(game.id)
}
