import { clamp } from '../kit/numbers.ts'
import { after, type Timed } from '../taps/clock.ts'

/** `p1` sits at the top of the phone, `p2` at the bottom. */
export type Side = 'p1' | 'p2'
export type SignalType = 'go' | 'fakeout' | 'double' | 'countdown'

/** What stands in the middle. A new object is a new appearance. */
export interface Signal {
  text: string
  tone: 'green' | 'red' | 'amber'
  slams?: boolean
}
export interface Outcome {
  winner: Side
  reason: 'go' | 'double' | 'fakeout' | 'faul'
  /** Of the winning tap, in ms. */
  time?: number
  loser?: Side
}
/** Moments that are heard, felt or flash by. */
export type Cue = 'tension' | 'crack' | 'tick' | 'dodge' | 'first' | 'faul' | 'award' | 'over'

/**
 * `idle`: no round runs yet, or the next one is about to start. `waiting`: a tap is a faul start. `live`: a signal
 * decides on taps. `decided`, then `result`: the round is over. `over`: the match is.
 */
type Phase = 'idle' | 'waiting' | 'live' | 'decided' | 'result' | 'over'

export interface Match extends Timed {
  targetWins: number
  fakeoutsEnabled: boolean
  scoreP1: number
  scoreP2: number
  roundNum: number
  roundHistory: Side[]
  reactionTimes: Record<Side, number[]>
  faulStarts: Record<Side, number>
  fakeoutsDodged: Record<Side, number>
  phase: Phase
  signalType?: SignalType
  signalStartTime: number
  signal?: Signal
  /** Both halves say that it is too early. */
  prompts: boolean
  doubleStep: 0 | 1
  doubleTapper?: Side
  outcome?: Outcome
  /** Taps until then were meant for a result that has just gone. */
  deafUntil: number
  /** Nobody can play now: no round starts. */
  held: boolean
  cues: Cue[]
  random: () => number
}

export const MIN_TARGET = 2
export const MAX_TARGET = 7
const START_MS = 600
const SIGNAL_MS = [1200, 4000] as const
const COUNT_MS = 900
const WATCH_MS = 2500
const EYE_MS = 900
const REAL_MS = [800, 2500] as const
const SECOND_MS = [400, 800] as const
const DECIDED_MS = 500
const RESULT_MS = 3000
const CLOSED_MS = 250
/** Two want to see the next round: whose tap comes a moment later meant the result, too. */
const MEANT_MS = 600

const GO = ['GO!', 'TAP!', 'NOW!', '🟢', 'DRAW!']
const FAKE = ['WAIT!', 'STOP!', "DON'T!", '🛑', 'NO!']

export const otherSide = (side: Side): Side => (side === 'p1' ? 'p2' : 'p1')
export const clampTarget = (wins: number) => clamp(wins, MIN_TARGET, MAX_TARGET)

export function newMatch(
  settings: Pick<Match, 'targetWins' | 'fakeoutsEnabled'>,
  now: number,
  random = Math.random,
): Match {
  const match: Match = {
    ...settings,
    scoreP1: 0,
    scoreP2: 0,
    roundNum: 0,
    roundHistory: [],
    reactionTimes: { p1: [], p2: [] },
    faulStarts: { p1: 0, p2: 0 },
    fakeoutsDodged: { p1: 0, p2: 0 },
    phase: 'idle',
    signalStartTime: 0,
    prompts: false,
    doubleStep: 0,
    deafUntil: 0,
    held: false,
    cues: [],
    random,
  }
  after(match, now, START_MS, later => startRound(match, later))
  return match
}

const pick = <T>(match: Match, list: readonly T[]) => list[Math.floor(match.random() * list.length)]!
const between = (match: Match, [low, high]: readonly [number, number]) => low + (high - low) * match.random()
function startRound(match: Match, now: number) {
  match.roundNum++
  beginRound(match, now)
}

export function drawType(r: number, fakeoutsEnabled: boolean): SignalType {
  const drawn = r < 0.15 && !fakeoutsEnabled ? 0.5 : r
  return drawn < 0.15 ? 'fakeout' : drawn < 0.25 ? 'double' : drawn < 0.32 ? 'countdown' : 'go'
}

function beginRound(match: Match, now: number) {
  Object.assign(match, { phase: 'waiting', prompts: true, doubleStep: 0 })
  match.signal = match.outcome = match.doubleTapper = undefined
  match.signalType = drawType(match.random(), match.fakeoutsEnabled)
  if (match.held) return
  if (match.signalType === 'countdown') return count(match, now, 3)
  match.cues.push('tension')
  after(match, now, between(match, SIGNAL_MS), later => fireSignal(match, later))
}

function count(match: Match, now: number, from: number) {
  if (!from) return goLive(match, now, { text: 'GO!', tone: 'green' })
  match.signal = { text: String(from), tone: 'amber', slams: true }
  match.cues.push('tick')
  after(match, now, COUNT_MS, later => count(match, later, from - 1))
}

function goLive(match: Match, now: number, signal: Signal) {
  match.phase = 'live'
  match.signal = { ...signal, slams: true }
  match.signalStartTime = now
  match.cues.push('crack')
}

function fireSignal(match: Match, now: number) {
  match.prompts = false
  if (match.signalType === 'double') return goLive(match, now, { text: 'TAP x2!', tone: 'amber' })
  if (match.signalType === 'go') return goLive(match, now, { text: pick(match, GO), tone: 'green' })
  goLive(match, now, { text: pick(match, FAKE), tone: 'red' })
  after(match, now, WATCH_MS, later => dodge(match, later))
}

/** Nobody fell for it. The real signal is still to come. */
function dodge(match: Match, now: number) {
  match.phase = 'waiting'
  match.fakeoutsDodged.p1++
  match.fakeoutsDodged.p2++
  match.signal = { text: 'GOOD EYE!', tone: 'amber' }
  match.cues.push('dodge')
  after(match, now, EYE_MS, later => {
    match.signal = undefined
    after(match, later, between(match, REAL_MS), last => {
      match.signalType = 'go'
      goLive(match, last, { text: 'GO!', tone: 'green' })
    })
  })
}

export function tap(match: Match, side: Side, now: number) {
  if (match.held || now < match.deafUntil) return
  if (match.phase === 'waiting') return faulStart(match, side, now)
  if (match.phase !== 'live') return
  const time = now - match.signalStartTime
  if (match.signalType === 'fakeout') {
    match.fakeoutsDodged[otherSide(side)]++
    return award(match, now, { winner: otherSide(side), reason: 'fakeout', loser: side })
  }
  if (match.signalType === 'double' && !match.doubleStep) return firstOfTwo(match, side, now)
  match.reactionTimes[side].push(time)
  award(match, now, { winner: side, reason: match.signalType === 'double' ? 'double' : 'go', time })
}

function firstOfTwo(match: Match, side: Side, now: number) {
  match.doubleTapper = side
  match.doubleStep = 1
  match.signal = { text: 'ONE...', tone: 'amber' }
  match.cues.push('first')
  after(match, now, between(match, SECOND_MS), later => goLive(match, later, { text: 'TAP!', tone: 'green' }))
}

function faulStart(match: Match, side: Side, now: number) {
  match.faulStarts[side]++
  match.cues.push('faul')
  award(match, now, { winner: otherSide(side), reason: 'faul', loser: side })
}

function award(match: Match, now: number, outcome: Outcome) {
  match[outcome.winner === 'p1' ? 'scoreP1' : 'scoreP2']++
  match.roundHistory.push(outcome.winner)
  Object.assign(match, { phase: 'decided', prompts: false, signal: undefined, outcome })
  match.cues.push('award')
  after(match, now, DECIDED_MS, later => {
    match.phase = 'result'
    after(match, later, RESULT_MS, last => closeResult(match, last))
  })
}

/** By a tap or by itself. */
export function closeResult(match: Match, now: number) {
  if (match.phase !== 'result') return
  match.phase = 'idle'
  match.deafUntil = now + MEANT_MS
  after(match, now, CLOSED_MS, later => (isDecided(match) ? endMatch(match) : startRound(match, later)))
}

const isDecided = ({ scoreP1, scoreP2, targetWins }: Match) => Math.max(scoreP1, scoreP2) >= targetWins

/** Nothing comes by itself any more. */
export function endMatch(match: Match) {
  if (match.phase === 'over') return
  Object.assign(match, { phase: 'over', signal: undefined, prompts: false, next: undefined })
  match.cues.push('over')
}

/** What an opponent on another phone has won by now. */
export function hearScore(match: Match, score: number) {
  if (match.phase === 'over') return
  match.scoreP2 = score
  if (score >= match.targetWins) endMatch(match)
}

/** A dialog or another app covers the page: a round that runs begins anew when it is gone. */
export function hold(match: Match) {
  match.held = true
  if (match.phase !== 'waiting' && match.phase !== 'live') return
  Object.assign(match, { phase: 'waiting', signal: undefined, prompts: true, next: undefined })
}
export function resume(match: Match, now: number) {
  if (!match.held) return
  match.held = false
  if (match.phase === 'waiting') beginRound(match, now)
}
