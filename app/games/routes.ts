/*
 * Maps the names of the games' routes to their screens, each imported only when its loader is
 * called.
 */
import { screens } from '../boot/route-table.ts'

export default screens({
  games: () => import('./hub/GamesView.vue'),
  'games-catalog': () => import('./catalog/GamesCatalogView.vue'),
  'game-lobby': () => import('./lobby/GameLobbyView.vue'),
  'game-player': () => import('./player/GamePlayerView.vue'),
  'game-result': () => import('./result/GameResultView.vue'),
})
