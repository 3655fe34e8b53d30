/*
 * Runs the game around the match rules: it holds the one current match and its one timer, and
 * joins them to the page, the sounds and an opponent on another phone. Taps, pauses, scores from
 * afar and moments that fall due all go through `change`, which lets a rule alter the match, shows
 * it, follows its cues and sets the timer anew. The remaining functions switch screens, edit the
 * settings for the next match and handle the question about leaving.
 */
import { initials } from '#core/text/initials.ts'
import { element } from '#web/frame/dom.ts'
import { spawnConfetti } from '../kit/confetti.ts'
import { byId, setText } from '../kit/dom.ts'
import { face } from '../kit/faces.ts'
import { ownFace } from '../kit/own-face.ts'
import { scoreScene } from '../kit/score-scene.ts'
import { sheet } from '../kit/sheet.ts'
import { world } from '../kit/world.ts'
import { awardRow, sign } from '../taps/awards.ts'
import { advance } from '../taps/clock.ts'
import { screensOf } from '../taps/screens.ts'
import { flashRed, showArena, strike } from './arena.ts'
import { awardsOf, winnerOf } from './awards.ts'
import { haptic } from './haptic.ts'
import {
  type Cue,
  clampTarget,
  closeResult,
  endMatch,
  hearScore,
  hold,
  type Match,
  newMatch,
  otherSide,
  resume,
  type Side,
  tap,
} from './match.ts'
import { capitals, fillReady, fillSetup, names, readNames } from './names.ts'
import {
  sfxCountTick,
  sfxCrack,
  sfxDodge,
  sfxFakeout,
  sfxFaul,
  sfxSetting,
  sfxTension,
  sfxWin,
  sounds,
} from './sound.ts'
import { drawStorm } from './storm.ts'
import { drawTowers } from './towers.ts'
import { versus } from './versus.ts'

const CONFETTI = ['#ec1380', '#d9116a', '#60a5fa', '#3b82f6', '#22c55e', '#f472b6']

export const screens = screensOf(
  sounds,
  'splashScreen',
  'howScreen',
  'setupScreen',
  'readyScreen',
  'arenaScreen',
  'matchResultScreen',
)
const storm = world(drawStorm)
const settings = { targetWins: 4, fakeoutsEnabled: true }
let match: Match | undefined
let timer: ReturnType<typeof setTimeout> | undefined

const isRunning = () => !!match && match.phase !== 'over'
const duel = versus({
  inLobby: () => !isRunning(),
  start: () => startArena(),
  // With no match yet, `change` drops the score; `startArena` reads `duel.theirs` for itself.
  heard: score => change(running => hearScore(running, score)),
  // Nobody is left to duel: the result is all that is still to come.
  walkover: { running: isRunning, lost: () => change(endMatch) },
})
export const isRemote = () => duel.session.active

/** Everything that happens to the running match goes through here: it is shown, heard, and what comes next is awaited. */
function change(what: (match: Match, now: number) => void) {
  // Late timers, taps and page events may arrive after the match was dropped, and end here.
  if (!match) return
  const running = match
  what(running, performance.now())
  showArena(running, capitals())
  // `splice` empties the list as it is read, so a cue is followed once even if its handler leads
  // back into `change`.
  for (const cue of running.cues.splice(0)) follow[cue](running)
  // The match may have moved on, so the moment awaited so far no longer holds. Only one timer
  // waits at a time.
  clearTimeout(timer)
  // Reads `match` again, as a cue may have ended or replaced it. The wait is rounded up, 12.3 ms
  // to 13, so that the timer doesn't ask before the moment has come.
  if (match?.next) timer = setTimeout(() => change(advance), Math.ceil(match.next.at - performance.now()))
}

/**
 * The type demands a handler for each cue, so a new cue doesn't compile until it has one here.
 */
const follow: Record<Cue, (match: Match) => void> = {
  tension: sfxTension,
  crack() {
    sfxCrack()
    haptic(40)
  },
  tick: sfxCountTick,
  dodge: sfxDodge,
  first: () => haptic(20),
  faul({ outcome }) {
    if (outcome?.loser) flashRed(outcome.loser)
    sfxFaul()
    haptic([30, 50, 30])
  },
  award({ outcome, scoreP1 }) {
    // Only the own score goes out, and it does so even when there is no outcome to celebrate.
    duel.session.update(scoreP1)
    if (!outcome) return
    if (outcome.time !== undefined) sfxWin(outcome.time)
    if (outcome.reason === 'fakeout') sfxFakeout()
    // Taken from the winner, because an outcome need not name a loser.
    strike(otherSide(outcome.winner))
    storm.light(0.8)
  },
  over: showMatchResult,
}

export function startArena() {
  clearTimeout(timer)
  match = newMatch(settings, performance.now())
  storm.stayLit(false)
  if (isRemote()) {
    names.p2 = 'OPPONENT'
    // They may have begun, and even won, before: the own match is played all the same.
    match.scoreP2 = Math.min(duel.theirs, match.targetWins - 1)
  }
  const { p1, p2 } = capitals()
  setText(byId('nameP1'), p1)
  setText(byId('nameP2'), p2)
  byId('halfP1').ariaLabel = p1
  byId('halfP2').ariaLabel = p2
  // In a duel the second half belongs to the other phone; `handleTap` turns its taps away as well.
  byId<HTMLButtonElement>('halfP2').disabled = isRemote()
  screens.go('arenaScreen')
  // A match that begins on a hidden page is held at once and goes on when the page is seen again.
  if (document.hidden) hold(match)
  // Alters nothing, but shows the first state and sets the first timer.
  change(() => {})
}

/** Scores as coils, with the faces of those who made them. */
function showTowers({ scoreP1, scoreP2 }: Match) {
  // The scene is swapped for a new one, which must bring the class `score-scene` again or the next
  // match finds nothing to replace.
  byId('matchResultScreen')
    .querySelector('.score-scene')!
    .replaceWith(
      scoreScene(drawTowers, [
        { score: scoreP1, face: isRemote() ? ownFace() : face(initials(names.p1)) },
        { score: scoreP2, face: face(initials(names.p2)) },
      ]),
    )
}

function showMatchResult(ended: Match) {
  // The match can end while the question about leaving is open, for instance when the opponent is
  // gone.
  exitModal.close()
  duel.session.finish(ended.scoreP1)
  const { scoreP1, scoreP2, roundHistory } = ended
  const winner = winnerOf(ended)
  const margin = Math.abs(scoreP1 - scoreP2)
  // A lead of 4 or more earns the crown, 2 or 3 the cup, anything closer the swords.
  byId('trophy').replaceChildren(sign(margin >= 4 ? '👑' : margin >= 2 ? '🏆' : '⚔️'))
  setText(byId('wonName'), capitals()[winner])
  byId('wonName').className = `game-sub ${winner}`
  setText(byId('finalP1'), scoreP1)
  setText(byId('finalP2'), scoreP2)
  setText(byId('finalNameP1'), names.p1)
  setText(byId('finalNameP2'), names.p2)
  byId('boxP1').classList.toggle('won', winner === 'p1')
  byId('boxP2').classList.toggle('won', winner === 'p2')
  // Each round carries its winner's side as class, and the labels count from R1.
  byId('history').replaceChildren(...roundHistory.map((side, n) => element('li', side, `R${n + 1}`)))
  byId('awards').replaceChildren(...awardsOf(ended, capitals()).map(awardRow))
  showTowers(ended)
  storm.stayLit(true)
  screens.go('matchResultScreen')
  sounds.fanfare()
  spawnConfetti(100, CONFETTI)
}

export function backToSplash() {
  clearTimeout(timer)
  // From here on `change` does nothing, so a late tap can't bring the old match back.
  match = undefined
  storm.stayLit(false)
  screens.go('splashScreen')
}

export function goSetup() {
  fillSetup(isRemote())
  screens.go('setupScreen')
}
export function goReady() {
  readNames()
  fillReady(isRemote())
  screens.go('readyScreen')
}

export function adjustTargetWins(by: number) {
  settings.targetWins = clampTarget(settings.targetWins + by)
  // Shows the clamped value, which may be the old one at the end of the range.
  setText(byId('targetWins'), settings.targetWins)
  sfxSetting()
}
export function toggleFakeouts() {
  const isOn = !settings.fakeoutsEnabled
  settings.fakeoutsEnabled = isOn
  setText(byId('fakeoutsBtn'), isOn ? 'ON' : 'OFF')
  byId('fakeoutsBtn').ariaChecked = String(isOn)
  sfxSetting()
}

export const handleTap = (side: Side) => {
  if (side === 'p2' && isRemote()) return
  change((running, now) => tap(running, side, now))
}
export const closeRoundResult = () => change(closeResult)

const exitModal = sheet('exitModal', () => closeExitModal())
export function confirmExit() {
  if (!isRunning()) return
  // Held before the question opens, so that no signal comes up behind it.
  change(hold)
  exitModal.open()
}
export function closeExitModal() {
  exitModal.close()
  // A hidden page stays held; its return resumes the match if the question is closed by then. So
  // the match runs on only when both are out of the way.
  if (!document.hidden) change(resume)
}
export function confirmExitConfirmed() {
  // Read first, because `backToSplash` drops the match and the score with it.
  const won = match?.scoreP1 ?? 0
  exitModal.close()
  backToSplash()
  // Nobody waits at another phone for somebody who has given up.
  duel.session.finish(won)
}

// A signal that nobody sees would be answered too late.
document.addEventListener('visibilitychange', () => {
  if (document.hidden) change(hold)
  else if (byId('exitModal').classList.contains('hidden')) change(resume)
})
