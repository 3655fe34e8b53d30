/*
 * Fills and shows the screen between two turns, on which the phone changes hands. `currentPlayer`
 * in the shared state decides every text and colour, so it has to be set before either function is
 * called.
 */
import { byId } from '../kit/dom.ts'
import { state } from './game.ts'
import { goScreen } from './screens.ts'
import { say } from './texts.ts'

/** Who takes the phone now, and as what. */
export function renderHandoffText() {
  // Any value other than 1 counts as Detective B.
  const isA = state.currentPlayer === 1
  byId('handoffScreen').dataset.detective = isA ? 'a' : 'b'
  byId('handoffBadgeCard').className = `detective-badge ${isA ? 'a' : 'b'}`
  say(byId('handoffBadge'), isA ? 'hoPlayer1' : 'hoPlayer2')
  say(byId('handoffName'), isA ? 'detA' : 'detB')
  say(byId('handoffSub'), isA ? 'hoSubA' : 'hoSubB')
  say(byId('handoffRole'), isA ? 'hoRoleA' : 'hoRoleB')
  say(byId('handoffDesc'), isA ? 'hoDescA' : 'hoDescB')
}

export function showHandoff() {
  // The texts are written before the change of screen, so the previous player's name doesn't
  // appear on it.
  renderHandoffText()
  goScreen('handoffScreen')
}
