/*
 * Starts the game on its page: it ties the buttons to their actions, turns on touch and keys, and
 * lets the lobby play behind the menu screens.
 */
import '../kit/page.css'
import '../taps/style.css'
import './style.css'
import { byId } from '../kit/dom.ts'
import { listen } from './controls.ts'
import {
  backToSplash,
  enterGame,
  goScreen,
  isShown,
  nextPlayer,
  playAgainSame,
  startTournament,
} from './game.ts'
import { playLobby } from './lobby.ts'
import { addPlayer, listPlayers } from './players.ts'

/**
 * The keys are ids of elements, which must be on the page when this runs.
 */
const actions: Record<string, () => void> = {
  howBtn: () => goScreen('howScreen'),
  setupBtn() {
    // Filled before it is shown, with the names kept so far.
    listPlayers()
    goScreen('playersScreen')
  },
  addBtn: addPlayer,
  startBtn: startTournament,
  goBtn: enterGame,
  nextBtn: nextPlayer,
  homeBtn: backToSplash,
  rematchBtn: playAgainSame,
}
for (const [id, run] of Object.entries(actions)) byId(id).addEventListener('click', run)
if (new URLSearchParams(location.search).get('embed') === '1') document.body.classList.add('embed')

listen()
playLobby(
  () => isShown('splashScreen'),
  () => isShown('splashScreen') || isShown('howScreen') || isShown('playersScreen'),
)
