import type { MatchLink, MultiplayerOverlayModule } from '#core/globals/games.ts'
import { initials } from '#core/text/initials.ts'
import { byId, setText } from '../kit/dom.ts'
import { fillFace } from '../kit/faces.ts'
import { readScore } from '../kit/numbers.ts'
import { DUEL_WINS, isDecided, nextRound } from './duel.ts'
import { beginInsider, ownRole, renderInsiderScreen, showQuestion } from './insider.ts'
import { drawLetters } from './letters.ts'
import {
  answerTo,
  drawNonce,
  type Heard,
  hearPeer,
  type Match,
  newMatch,
  type Said,
  unanswered,
} from './messages.ts'
import { playAgainst, type Rival } from './rival.ts'
import { endDuelMatch, showRoundResult, waitForRound } from './round-result.ts'
import { goScreen, isShown } from './screens.ts'
import { beginSeeker, processAnswer, renderSeekerScreen } from './seeker.ts'
import { sfState } from './state.ts'
import { inEveryLanguage, LOCATIONS, T } from './texts.ts'
import type { UiKey } from './words/en.ts'

const SAY_AGAIN_MS = 2000
/** An opponent who hasn't come by then is given up, for now. */
const LOBBY_MS = 25_000
/** The last message of a round can come after the word that the other side has finished. */
const LAST_WORD_MS = 6000

type Timer = ReturnType<typeof setTimeout> | undefined

let overlay: MultiplayerOverlayModule | undefined
let link: MatchLink | null = null
let duelLobbyTimer: Timer
let peerFinished = false
let status: UiKey = 'lobbyConnecting'

const inMatch = () => sfState.mode === 'online' && !!link
const say = (messages: Said[] = []) => {
  for (const [action, payload] of messages) link?.sendInput(action, payload)
}
/** How the match stands, for the page that is loaded anew in its middle. */
function keep() {
  overlay?.keep(Object.fromEntries(Object.keys(newMatch()).map(key => [key, sfState[key as keyof Match]])))
}
/** Says what is new, and all else that has no answer yet. */
function speak() {
  keep()
  say(unanswered(sfState))
}

// The lobby

function drawLobby() {
  setText(byId('lobbyStatus'), T(status))
  const profile = overlay?.isPeerJoined() ? overlay.getPeerProfile() : undefined
  const name = profile?.name || T('opponentDefault')
  setText(byId('oppName'), profile ? name : T('waitingOpponent'))
  fillFace(byId('oppAvatar'), profile ? initials(name) : '?', profile?.avatar_url)
}
function showStatus(key: UiKey) {
  status = key
  drawLobby()
}

function armDuelLobbyFallback() {
  clearTimeout(duelLobbyTimer)
  duelLobbyTimer = setTimeout(() => {
    if (sfState.electionDone || !inMatch()) return
    if (!overlay?.isPeerJoined()) return showStatus('opponentNotJoined')
    // They are in the match, but not at the table.
    showStatus('waitingOpponent')
    armDuelLobbyFallback()
  }, LOBBY_MS)
}

export function startOnlineDuel() {
  // Who comes back to the lobby keeps the number that the other side may know already.
  const { myNonce, tiedNonce } = sfState
  Object.assign(sfState, newMatch(), { myNonce, tiedNonce })
  drawNonce(sfState)
  playAgainst(peer)
  showStatus(overlay?.isPeerJoined() ? 'opponentFound' : 'waitingOpponent')
  goScreen('duelLobbyScreen')
  speak()
  armDuelLobbyFallback()
}

/** The match stays open: what is said meanwhile is said again when this side is back. */
function cancelDuelLobby() {
  clearTimeout(duelLobbyTimer)
  sfState.mode = 'practice'
  goScreen('splashScreen')
}

/** Goes on where a page stood that was loaded anew. */
function resumeDuel() {
  playAgainst(peer)
  const { matchEnded, reveal, deck, myRole, scoreMe } = sfState
  if (matchEnded) return void overlay?.finish(scoreMe)
  overlay?.update(scoreMe)
  if (reveal) return showRoundResult({ again: true })
  if (deck.length) return myRole === 'insider' ? renderInsiderScreen() : renderSeekerScreen()
  showStatus('waitingOpponent')
  goScreen('duelLobbyScreen')
  armDuelLobbyFallback()
}

// The duel

function startNextDuelRound() {
  clearTimeout(duelLobbyTimer)
  if (!nextRound(sfState, LOCATIONS)) return endDuelMatch()
  if (sfState.myRole === 'insider') beginInsider()
  else if (isShown('roundResultScreen')) waitForRound()
  speak()
}

const peer: Rival = {
  guessing: 'seekerFinalGuess',
  asked: speak,
  guessed: speak,
  answered(cardId, answer) {
    keep()
    say([answerTo(sfState, cardId, answer)])
  },
  nextRound: startNextDuelRound,
  roundOver() {
    keep()
    overlay?.update(sfState.scoreMe)
  },
  matchOver() {
    keep()
    overlay?.finish(sfState.scoreMe)
  },
}

function react(news: Heard['news']) {
  if (news === 'elected') startNextDuelRound()
  if (news === 'begun') {
    clearTimeout(duelLobbyTimer)
    beginSeeker()
  }
  if (news === 'asked') showQuestion()
  if (news === 'answered') processAnswer()
  if (news === 'revealed') showRoundResult()
  // Their page has lost the match, and can't come back into it.
  if (news === 'stranger') walkOver(true)
}

/** The match ends early: one of the two stays away. */
function walkOver(hasWon: boolean) {
  if (!inMatch() || sfState.matchEnded) return
  if (!isDecided(sfState)) settle(hasWon)
  endDuelMatch()
}
function settle(isWon: boolean) {
  sfState[isWon ? 'scoreMe' : 'scoreOpp'] = DUEL_WINS
  overlay?.showScores(sfState.scoreMe, sfState.scoreOpp)
}

/** Joins the page to its match, if it has one. */
export function resolveMp(): boolean {
  if (link || !window.MultiplayerOverlay?.isActive()) return !!link
  overlay = window.MultiplayerOverlay
  link = overlay.getLink()
  if (!link) return false
  overlay.dress({ unit: 'WINS', drawScores: drawLetters })
  overlay.onOver(walkOver)
  link.onPeerInput(({ action, payload }) => {
    if (!inMatch()) return
    const { news, reply } = hearPeer(sfState, action, payload, ownRole)
    say(reply)
    react(news)
    keep()
  })
  link.onPeerJoined(() => {
    if (!inMatch()) return
    showStatus('opponentFound')
    speak()
  })
  link.onPeerFinish(({ final_score }) => {
    // It is said again and again.
    if (peerFinished) return
    peerFinished = true
    setTimeout(() => {
      if (!inMatch() || sfState.matchEnded) return
      // They have ended a match that goes on here: one of the two was away for too long.
      if (!isDecided(sfState)) settle(readScore(final_score) < DUEL_WINS)
      endDuelMatch()
    }, LAST_WORD_MS)
  })
  setInterval(() => inMatch() && say(unanswered(sfState)), SAY_AGAIN_MS)
  return true
}

/** A page that was opened for a match goes straight to it. */
export function beginMatch() {
  sfState.mode = 'online'
  const kept = overlay!.kept()
  if (!kept) return startOnlineDuel()
  Object.assign(sfState, newMatch(), kept)
  resumeDuel()
}

byId('duelCancelBtn').addEventListener('click', cancelDuelLobby)
inEveryLanguage(drawLobby)
