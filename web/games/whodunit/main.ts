/*
 * Starts the game and ties its buttons to the steps between screens. The brief leads to a handoff
 * and a private investigation for player 1, then the same for player 2, then the shared board,
 * whose accusation ends in the verdict. The steps share one state object, and both ways out of the
 * verdict screen reset it before they change the screen.
 */
import '../kit/page.css'
import './style.css'
import { byId } from '../kit/dom.ts'
import { closeAccuseModal, closeDisagree, confirmAccusation, openAccuseModal } from './accusation.ts'
import { enterSharedBoard } from './board.ts'
import { stopCountdown } from './countdown.ts'
import { state } from './game.ts'
import { showHandoff } from './handoff.ts'
import { renderInvestigation } from './investigation.ts'
import { applyLang, toggleLang } from './language.ts'
import { closeLayers } from './layers.ts'
import { playLobby } from './lobby.ts'
import { closeRolePicker, hideMyClues, openMyClues, showMyClues } from './own-clues.ts'
import { picture } from './pictures.ts'
import { initRain } from './rain.ts'
import { showVerdict } from './reveal.ts'
import { goScreen } from './screens.ts'
import { toggleMute } from './sound.ts'
import { newState } from './state.ts'
import { closeSuspectSheet } from './suspects.ts'

function startInvestigation() {
  state.currentPlayer = 1
  showHandoff()
}
function enterInvestigation() {
  renderInvestigation()
  goScreen('investScreen')
}
function finishInvestigation() {
  // Runs once for each detective: player 1's finish hands the phone on to player 2, and player 2's
  // opens the board.
  if (state.currentPlayer === 2) return enterSharedBoard()
  state.currentPlayer = 2
  showHandoff()
}

function resetGameState() {
  stopCountdown()
  closeLayers()
  // Other modules hold this same object, so it is refilled and not replaced. A fresh state has no
  // lastVerdict key, and without the explicit undefined the old verdict would survive the reset.
  Object.assign(state, newState(), { lastVerdict: undefined })
}
function playAgain() {
  resetGameState()
  goScreen('briefScreen')
}
function backToSplash() {
  resetGameState()
  goScreen('splashScreen')
}

const actions: Record<string, () => void> = {
  langBtn: toggleLang,
  muteBtn: toggleMute,
  splashStart: () => goScreen('howScreen'),
  howOpen: () => goScreen('briefScreen'),
  briefHandover: startInvestigation,
  hoBegin: enterInvestigation,
  investDone: finishInvestigation,
  boardReviewClues: showMyClues,
  boardAccuse: openAccuseModal,
  accuseCancel: closeAccuseModal,
  // The verdict's display goes in as a callback, so the accusation code needs no import of the
  // reveal.
  accuseConfirm: () => confirmAccusation(showVerdict),
  disagreeKeep: closeDisagree,
  roleA: () => openMyClues(1),
  roleB: () => openMyClues(2),
  roleCancel: closeRolePicker,
  clueViewClose: hideMyClues,
  sheetClose: closeSuspectSheet,
  revealBack: backToSplash,
  revealPlayAgain: playAgain,
}
// The keys are element ids, so a new button needs its id in the page as well as an entry above.
for (const [id, run] of Object.entries(actions)) byId(id).addEventListener('click', run)

// The app has a way back and a sound button of its own, and no place for the language.
if (new URLSearchParams(location.search).get('embed') === '1') document.body.classList.add('embed')
byId('victimPicture').append(picture('phu'))
applyLang()
initRain(document.getElementById('rainContainer'))
playLobby()
