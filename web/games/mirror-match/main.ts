/*
 * Connects the page to the game: buttons are bound by their id to an action, the mode inputs write
 * their choice to the shared state, and the lobby starts to play. The game reads that mode at each
 * capture.
 */
import '../kit/page.css'
import './style.css'
import { byId } from '../kit/dom.ts'
import { backToSplash, enterPose, nextRound, playAgain, startGame } from './game.ts'
import { haptic } from './haptic.ts'
import { playLobby } from './lobby.ts'
import { loadLibrary } from './models.ts'
import { goScreen, isShown } from './screens.ts'
import { sfxBlip, toggleMute } from './sound.ts'
import { type Mode, state } from './state.ts'

function selectMode(mode: Mode) {
  state.mode = mode
  sfxBlip(600, 0.06)
  haptic(6)
}

const actions: Record<string, () => void> = {
  muteBtn: toggleMute,
  howBtn() {
    goScreen('howScreen')
    // While they read. If it fails, the start tries again.
    loadLibrary().catch(() => {})
  },
  modeBtn: () => goScreen('modeScreen'),
  startBtn: () => void startGame(),
  readyBtn: enterPose,
  nextBtn: nextRound,
  homeBtn: backToSplash,
  againBtn: playAgain,
  reloadBtn: () => location.reload(),
}
for (const [id, run] of Object.entries(actions)) byId(id).addEventListener('click', run)
for (const choice of document.querySelectorAll<HTMLInputElement>('input[name="mode"]'))
  choice.addEventListener('click', () => selectMode(choice.value as Mode))

// Passed as a function because the lobby asks anew at each layout whether the first screen is
// showing.
playLobby(() => isShown('splashScreen'))
