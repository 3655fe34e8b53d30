import { state } from './state.ts'

// The browser's Back leads from the leaderboard to the games.
const isOverGames = () => !!history.state?.isOverGames

export function showLeaderboard() {
  history.replaceState({ ...history.state, within: true }, '')
  history.pushState({ within: true, isOverGames: true }, '')
  state.view = 'leaderboard'
}
export function showHub() {
  if (isOverGames()) history.back()
  else state.view = 'hub'
}
/** The browser went back or forward, or the page was loaded anew. */
export function followView() {
  state.view = isOverGames() ? 'leaderboard' : 'hub'
}
