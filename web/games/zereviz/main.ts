/*
 * Starts the page and ties its buttons to the modes of play. A chosen mode leads to the squad's
 * screen, an online duel or, when no connection is found, a practice duel. The way home ends
 * whatever still runs.
 */
import '../kit/page.css'
import './style.css'
import { byId, whenParsed } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import { clearDeal } from './group.ts'
import { stopCardTimer } from './hand-out.ts'
import { playLobby } from './lobby.ts'
import { clearBotTimers, startPracticeDuel } from './practice.ts'
import { goScreen } from './screens.ts'
import { toggleMute } from './sound.ts'
import { startGame } from './squad.ts'
import { type Mode, sfState } from './state.ts'
import { stopTalk } from './talk.ts'
import { applyLang, toggleLang } from './texts.ts'
import { beginMatch, resolveMp, startOnlineDuel } from './versus.ts'

const cards = { online: 'modeOnline', practice: 'modePractice', passplay: 'modePassPlay' } as const

function markMode() {
  for (const [mode, id] of Object.entries(cards)) byId(id).ariaPressed = String(mode === sfState.mode)
}

function selectMode(mode: Mode) {
  sfState.mode = mode
  markMode()
  pulse('medium')
  if (mode === 'passplay') return goScreen('playersScreen')
  if (mode === 'online' && resolveMp()) return startOnlineDuel()
  // Nobody is there to play against.
  sfState.mode = 'practice'
  startPracticeDuel()
}

/**
 * Stops the timers before the deal is cleared: a card timer left running could close a card of the
 * next deal too early. Names and settings stay, as clearDeal resets only what belongs to one deal.
 */
function backToSplash() {
  stopTalk()
  stopCardTimer()
  clearBotTimers()
  clearDeal(sfState)
  goScreen('splashScreen')
}

const actions: Record<string, () => void> = {
  langBtn: toggleLang,
  muteBtn: toggleMute,
  howBtn: () => goScreen('howScreen'),
  howBackBtn: () => goScreen('splashScreen'),
  playersBackBtn: () => goScreen('splashScreen'),
  duelHomeBtn: backToSplash,
  duelRematchBtn: startPracticeDuel,
  resultsHomeBtn: backToSplash,
  sameSquadBtn: startGame,
  newGameBtn: () => goScreen('playersScreen'),
}
for (const [id, run] of Object.entries(actions)) byId(id).addEventListener('click', run)
for (const [mode, id] of Object.entries(cards))
  byId(id).addEventListener('click', () => selectMode(mode as Mode))

// The lobby registers its drawing for language changes before the language is applied.
playLobby()
applyLang()
whenParsed(() => {
  if (!resolveMp()) return
  // With a connection there at the start, the match begins without a click on a mode.
  beginMatch()
  markMode()
})
