/*
 * Leads a match from the first handoff to the leaderboard, for several racers on one phone or for
 * one against a remote opponent. A racer's run is started by enterGame and altered through change,
 * which redraws the stage, follows the cues the run has left and sets the timer for its next step.
 * The cue for the end stores the result and shows the summary; from there the next racer gets the
 * phone or the final screen comes. The current run, the timer, the racer's index and the results
 * are shared by all these functions.
 */
import { element } from '#web/frame/dom.ts'
import { spawnConfetti } from '../kit/confetti.ts'
import { byId, setText } from '../kit/dom.ts'
import { ownFace } from '../kit/own-face.ts'
import { world } from '../kit/world.ts'
import { advance } from '../taps/clock.ts'
import { screensOf } from '../taps/screens.ts'
import { drawWall } from './buttons.ts'
import { listPlayers, state } from './players.ts'
import { type Cue, hold, newRun, type Run, resume, type Touched, tapCard, touch } from './run.ts'
import { sfxCorrect, sfxFaul, sfxPromptAppear, sfxWrong, sounds } from './sound.ts'
import { flash, shake, showStage } from './stage.ts'
import { type PlayerResult, resultOf } from './standings.ts'
import { showLeaderboard, showSummary } from './summary.ts'
import { versus } from './versus.ts'

/** How long the summary of a match stands before the result. */
const SUMMARY_MS = 15_000
const CONFETTI = ['#fbbf24', '#ec1380', '#f472b6', '#22c55e', '#3b82f6', '#a855f7']

const all = screensOf(
  sounds,
  'splashScreen',
  'howScreen',
  'playersScreen',
  'handoffScreen',
  'gameScreen',
  'roundSummaryScreen',
  'finalScreen',
)
const { arrives } = all
export const { isShown } = all
export function goScreen(id: Parameters<typeof all.go>[0]) {
  all.go(id)
  document.body.classList.toggle('in-game', id === 'gameScreen')
}

const wall = world(drawWall)
let currentPlayerIdx = 0
let playerResults: PlayerResult[] = []
let run: Run | undefined
/**
 * Serves the next step of a run and, after a remote one, the end of the summary. They never
 * overlap, as endRun clears it in between.
 */
let timer: ReturnType<typeof setTimeout> | undefined

/**
 * The handoff is not racing yet, so a duel can still be begun from there.
 */
const isRacing = () => isShown('gameScreen') || isShown('roundSummaryScreen')
const duel = versus({
  inLobby: () => !isRacing(),
  start: () => startTournament(),
  // Nobody is left to race: what was reached by now counts.
  walkover: { running: isRacing, lost: giveUp },
})
export const isRemote = () => duel.session.active

/** Everything that happens to the run goes through here: it is shown, heard, and what comes next is awaited. */
function change(what: (run: Run, now: number) => void) {
  if (!run) return
  // Following the last cue clears the shared variable, so the loop below needs its own hold on the
  // run.
  const running = run
  what(running, performance.now())
  // Must come before the cues are followed: the last one may set the timer for the summary, which
  // would be cleared here.
  clearTimeout(timer)
  showStage(running)
  // Taken out of the queue before they are followed, so that no cue is followed twice.
  for (const cue of running.cues.splice(0)) follow[cue](running)
  // Read anew, since the run may have just ended. Rounded up so the timer doesn't come a fraction
  // early: 12.3 ms left make 13.
  if (run?.next) timer = setTimeout(() => change(advance), Math.ceil(run.next.at - performance.now()))
}

/** After every round, also a lost one: it can't be played again by loading the page anew. */
const tellScore = ({ rounds }: Run) => duel.session.update(rounds.filter(({ correct }) => correct).length)

const follow: Record<Cue, (run: Run) => void> = {
  prompt() {
    sfxPromptAppear()
    flash('prompt')
  },
  correct(run) {
    tellScore(run)
    // The round is already in the list when its cue is followed.
    sfxCorrect(run.rounds.at(-1)!.timeMs)
    flash('correct')
  },
  wrong(run) {
    tellScore(run)
    sfxWrong()
    flash('wrong')
    shake()
  },
  faul(run) {
    tellScore(run)
    sfxFaul()
  },
  over: finishPlayer,
}

export function tapStage(what: Touched) {
  // A double tap on "Go!" is no faul start.
  if (!arrives()) change((running, now) => touch(running, now, what))
}
export const advanceCard = () => change(tapCard)

function endRun() {
  clearTimeout(timer)
  run = undefined
}
function fromTheFirst() {
  endRun()
  currentPlayerIdx = 0
  playerResults = []
  wall.stayLit(false)
}

export function startTournament() {
  // The own racer comes first and the opponent second; the final screen stores their results in
  // the same order.
  if (isRemote()) state.players = [{ name: state.players[0]?.name || 'YOU' }, { name: 'OPPONENT' }]
  else {
    // Rows left blank are dropped for good, also from the list of players shown later.
    const named = state.players.filter(({ name }) => name)
    if (named.length < 2) return alert('Need at least 2 racers with names!')
    state.players = named
  }
  fromTheFirst()
  showHandoff()
}

function showHandoff() {
  const { players } = state
  const isFirst = !currentPlayerIdx
  setText(byId('handoffPlace'), `PLAYER ${currentPlayerIdx + 1} / ${players.length}`)
  setText(byId('handoffName'), players[currentPlayerIdx]!.name.toUpperCase())
  byId('handoffText').replaceChildren(
    element('b', '', isFirst ? '10 challenges.' : 'Your turn!'),
    isFirst ? ' Tap fast. Tap smart. Ready?' : ' Can you beat the previous time?',
  )
  goScreen('handoffScreen')
}

export function enterGame() {
  // A timer left from before must not act on the new run.
  endRun()
  setText(byId('racerChip'), state.players[currentPlayerIdx]!.name.toUpperCase())
  run = newRun(performance.now())
  // The page may be hidden already, and then no event comes to tell of it.
  if (document.hidden) hold(run)
  goScreen('gameScreen')
  // Changes nothing, but shows the stage and sets the first timer.
  change(() => {})
}

function keepResult(ended: Run) {
  const result = resultOf(state.players[currentPlayerIdx]!.name, ended.rounds)
  playerResults[currentPlayerIdx] = result
  endRun()
  return result
}

function finishPlayer(ended: Run) {
  // In a duel just one of the two racers plays on this phone.
  const isLast = isRemote() || currentPlayerIdx === state.players.length - 1
  // keepResult also clears the run and the timer, so it has to come before the summary's timer is
  // set.
  showSummary(keepResult(ended), isLast, isRemote() ? ownFace() : undefined)
  goScreen('roundSummaryScreen')
  // The opponent waits for the result, also when nobody presses the button here.
  if (isRemote()) timer = setTimeout(showFinalLeaderboard, SUMMARY_MS)
}

function giveUp() {
  // On the summary the run is gone and its result already kept; in the middle of a run, the rounds
  // so far make the result.
  if (run) keepResult(run)
  showFinalLeaderboard()
}

export function nextPlayer() {
  // A duel ends here without moving the index. With three racers it goes from 2 to 3 after the
  // last one, and the final screen comes.
  if (isRemote() || ++currentPlayerIdx >= state.players.length) return showFinalLeaderboard()
  showHandoff()
}

function showFinalLeaderboard() {
  // When the button was quicker than the summary's timer, the result would otherwise be shown
  // twice.
  clearTimeout(timer)
  if (isRemote()) {
    const theirs = { playerName: 'OPPONENT', rounds: [], correctCount: duel.theirs, mistakes: 0 }
    playerResults[1] = theirs
    // Without a result of its own this phone reports 0.
    duel.session.finish(playerResults[0]?.correctCount ?? 0)
  }
  showLeaderboard(playerResults, isRemote())
  wall.stayLit(true)
  goScreen('finalScreen')
  sounds.fanfare()
  spawnConfetti(80, CONFETTI)
}

export function backToSplash() {
  fromTheFirst()
  listPlayers()
  goScreen('splashScreen')
}
export function playAgainSame() {
  fromTheFirst()
  showHandoff()
}

// A challenge that nobody sees would be answered too late.
document.addEventListener('visibilitychange', () => change(document.hidden ? hold : resume))
