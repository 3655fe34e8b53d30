/*
 * Leads a game from the start button through countdown, photo and score of each round to the
 * result. In split mode one shot serves both players; otherwise each has a turn, with the handoff
 * screen between them and enterPose() going on from there. Captures and results live in the shared
 * state. The steps that wait keep the number of their game and stop if it has changed meanwhile.
 */
import { byId } from '../kit/dom.ts'
import { initCamera, stopCamera, video } from './camera.ts'
import { drawChallenges } from './challenges.ts'
import { showResult } from './final.ts'
import { showHandoff } from './handoff.ts'
import { haptic } from './haptic.ts'
import { loadModels } from './models.ts'
import { booth } from './place.ts'
import { cancelPose, flash, isPosing, showCountdown } from './posing.ts'
import { showScore } from './score.ts'
import { goScreen, isShown } from './screens.ts'
import { average, computeSimilarity } from './similarity.ts'
import { captureSingleFrame, captureSplitFrame } from './snapshot.ts'
import { sfxShutter } from './sound.ts'
import { clearCaptures, keepCapture, type RoundResult, state } from './state.ts'
import { versus } from './versus.ts'
import { setupGameUI, showChallenge } from './view.ts'

const THUMB_MS = 1500
const HANDOFF_MS = 800

const startButton = byId<HTMLButtonElement>('startBtn')
const thumb = byId<HTMLImageElement>('thumb')

/** Changes with every game: what comes late of an earlier one is dropped. */
let game = 0
let isPlaying = false

const duel = versus({
  inLobby: () => isShown('modeScreen'),
  start: () => void startGame(),
  walkover: {
    running: () => isPlaying,
    lost() {
      endGame()
      duel.finish(ownAverage())
    },
  },
})

const ownAverage = () => average(state.roundResults.map(({ score }) => score))

function forgetRounds() {
  state.round = 0
  state.roundResults = []
  state.turnPlayer = 1
  clearCaptures()
}

/** Nothing of the running game goes on: no count, no camera, no answer that is still to come. */
function endGame() {
  game++
  isPlaying = false
  resting = undefined
  cancelPose()
  stopCamera()
}

export async function startGame() {
  // Both the button and the duel can start a game; a second call changes nothing while one is
  // running.
  if (isPlaying) return
  isPlaying = true
  const mine = ++game
  forgetRounds()
  state.challenges = drawChallenges(state.totalRounds)
  startButton.disabled = true
  await loadModels()
  startButton.disabled = false
  // If endGame() ran during loading, mine is 3 and game is 4, say, and the screen stays as it is.
  if (mine !== game) return
  setupGameUI()
  showChallenge()
  booth.stayLit(false)
  goScreen('gameScreen')
  await initCamera()
  if (mine === game) runRound()
}

function runRound() {
  showChallenge()
  thumb.classList.add('hidden')
  state.turnPlayer = 1
  setupGameUI()
  pose()
}

function pose() {
  // Some phones pause a video that was covered, and don't go on by themselves.
  video.play().catch(() => {})
  showCountdown(() => void doCaptureAndAnalyze())
  // A page that was hidden before the countdown began sends no further event for it, so the pose
  // is put to rest here. The countdown comes first, so that there is a pose to note.
  if (document.hidden) rest()
}

async function doCaptureAndAnalyze() {
  const mine = game
  flash()
  sfxShutter()
  haptic(25)
  if (state.mode === 'split') {
    const { p1, p2 } = await captureSplitFrame(video)
    if (mine !== game) return
    keepCapture(1, p1)
    keepCapture(2, p2)
    return computeAndShowScore()
  }
  const capture = await captureSingleFrame(video)
  if (mine !== game) return
  keepCapture(state.turnPlayer, capture)
  // With both captures kept the round can be scored; after the first player's the phone has to
  // change hands.
  if (state.turnPlayer === 2) return computeAndShowScore()
  if (capture.photo) {
    thumb.src = capture.photo
    thumb.classList.remove('hidden')
    setTimeout(() => thumb.classList.add('hidden'), THUMB_MS)
  }
  // The timer isn't cleared when a game ends, so it checks the number before it changes the
  // screen.
  setTimeout(() => mine === game && showHandoff(), HANDOFF_MS)
}

/** The second player has the phone. */
export function enterPose() {
  state.turnPlayer = 2
  setupGameUI()
  goScreen('gameScreen')
  pose()
}

function computeAndShowScore() {
  // Needs the captures of both players, so it has to run before clearCaptures() of the next round.
  const { round, challenges, tempP1Photo, tempP1Expr, tempP2Photo, tempP2Expr } = state
  const { total, breakdown, missing } = computeSimilarity(tempP1Expr, tempP2Expr)
  const result: RoundResult = {
    challenge: challenges[round]!,
    score: total,
    breakdown,
    p1Photo: tempP1Photo,
    p2Photo: tempP2Photo,
    missing,
  }
  state.roundResults.push(result)
  duel.update(ownAverage())
  showScore(result)
}

export function nextRound() {
  // Rounds count from 0: with totalRounds at 3 they are 0, 1 and 2, and reaching 3 leads to the
  // result.
  state.round++
  clearCaptures()
  if (state.round >= state.totalRounds) return showFinal()
  goScreen('gameScreen')
  runRound()
}

function showFinal() {
  endGame()
  // endGame() leaves the results alone; forgetRounds() would empty them before they are shown.
  const total = ownAverage()
  duel.finish(total)
  showResult(state.roundResults, total)
}

export function playAgain() {
  endGame()
  forgetRounds()
  goScreen('modeScreen')
}

export function backToSplash() {
  endGame()
  forgetRounds()
  goScreen('splashScreen')
}

/** What stopped when the page was hidden: a camera that waited, or a pose. */
let resting: 'camera' | 'pose' | undefined
/**
 * Counts the returns to the page, so that of several calls waiting for the camera only the latest
 * goes on.
 */
let returns = 0

/** Nobody is photographed by a page that nobody sees. */
function rest() {
  if (!isPlaying || !(state.stream || isPosing())) return
  // Noted before the pose is cancelled, because wake() starts a countdown only for a pose.
  resting = isPosing() ? 'pose' : 'camera'
  cancelPose()
  stopCamera()
}

/** The pose begins anew. */
async function wake() {
  if (!resting) return
  const [mine, call] = [game, ++returns]
  await initCamera()
  if (mine !== game || call !== returns) return
  // Hidden again while the camera was starting: resting stays set, so the next return tries once
  // more.
  if (document.hidden) return stopCamera()
  const wasPosing = resting === 'pose'
  resting = undefined
  if (wasPosing) pose()
}

document.addEventListener('visibilitychange', () => (document.hidden ? rest() : void wake()))
addEventListener('pagehide', rest)
