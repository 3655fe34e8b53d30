import { state } from './state.ts'

// The browser's Back leads from the leaderboard to the games. It has an address of its own, or the site's link to the
// games would lead nowhere from there.
const BOARD = '#leaderboard'

export function showLeaderboard() {
  history.replaceState({ ...history.state, within: true }, '')
  history.pushState({ within: true, isOverGames: true }, '', BOARD)
  state.view = 'leaderboard'
}
export function showHub() {
  if (history.state?.isOverGames) return history.back()
  // Somebody came by the leaderboard's address: no games lie beneath it.
  history.replaceState(history.state, '', location.pathname)
  state.view = 'hub'
}
/** The browser went back or forward, or the page was loaded anew. */
export function followView() {
  state.view = location.hash === BOARD ? 'leaderboard' : 'hub'
}
