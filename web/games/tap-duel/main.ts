/*
 * Starts the page: ties its buttons to the game's functions, then turns on the controls and the
 * lobby's show.
 */
import '../kit/page.css'
import '../taps/style.css'
import './style.css'
import { byId } from '../kit/dom.ts'
import { listen } from './controls.ts'
import {
  adjustTargetWins,
  backToSplash,
  closeExitModal,
  confirmExit,
  confirmExitConfirmed,
  goReady,
  goSetup,
  screens,
  startArena,
  toggleFakeouts,
} from './game.ts'
import { playLobby } from './lobby.ts'

/**
 * Keys are element ids, so an id changed in the page must change here too.
 */
const actions: Record<string, () => void> = {
  howBtn: () => screens.go('howScreen'),
  setupBtn: goSetup,
  fewerBtn: () => adjustTargetWins(-1),
  moreBtn: () => adjustTargetWins(1),
  fakeoutsBtn: toggleFakeouts,
  readyBtn: goReady,
  beginBtn: startArena,
  exitBtn: confirmExit,
  stayBtn: closeExitModal,
  leaveBtn: confirmExitConfirmed,
  homeBtn: backToSplash,
  rematchBtn: startArena,
}
for (const [id, run] of Object.entries(actions)) byId(id).addEventListener('click', run)
if (new URLSearchParams(location.search).get('embed') === '1') document.body.classList.add('embed')

listen()
// Passed as a function, so each new layout asks afresh whether the splash screen shows and the
// title is needed.
playLobby(() => screens.isShown('splashScreen'))
