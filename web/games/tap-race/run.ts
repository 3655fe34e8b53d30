import { after, type Timed } from '../taps/clock.ts'
import { build, type Challenge, type ChallengeType, drawKind } from './challenges.ts'

export interface Round {
  type: ChallengeType | 'faul'
  correct: boolean
  /** What it adds to the total, in ms. */
  timeMs: number
  faul: boolean
}
export type Cue = 'prompt' | 'correct' | 'wrong' | 'faul' | 'over'

/** One player's ten rounds. `waiting`: a tap is a faul start. */
export interface Run extends Timed {
  rounds: Round[]
  /** Rounds whose card is gone. */
  currentRound: number
  phase: 'waiting' | 'challenge' | 'card' | 'over'
  currentPrompt?: Challenge
  promptStartTime: number
  /** Taps until then were meant for what has just gone. */
  deafUntil: number
  /** Nobody can play now. */
  held: boolean
  cues: Cue[]
  random: () => number
}

export const TOTAL_ROUNDS = 10
const WAIT_MS = [1200, 4000] as const
const PATIENCE_MS = 2500
const CARD_MS = 1800
/** Whoever taps twice in the heat of a challenge still wants to read the card. */
const HEAT_MS = 200
/** Whoever taps just after a card has gone by itself meant the card. */
const MEANT_MS = 400
const WRONG_MS = 1500
const FAUL_MS = 2000

export function newRun(now: number, random = Math.random): Run {
  const run: Run = {
    rounds: [],
    currentRound: 0,
    phase: 'waiting',
    promptStartTime: 0,
    deafUntil: 0,
    held: false,
    cues: [],
    random,
  }
  startRound(run, now)
  return run
}

function startRound(run: Run, now: number) {
  run.phase = 'waiting'
  run.currentPrompt = run.next = undefined
  if (run.held) return
  const [low, high] = WAIT_MS
  after(run, now, low + (high - low) * run.random(), later => fireRound(run, later))
}

function fireRound(run: Run, now: number) {
  const kind = drawKind(
    run.random,
    run.rounds.map(({ type }) => type),
  )
  run.currentPrompt = build(kind, run.random)
  run.promptStartTime = now
  run.phase = 'challenge'
  run.cues.push('prompt')
  if (kind === 'donttap') after(run, now, PATIENCE_MS, later => handleTap(run, later, true, PATIENCE_MS))
}

/** What was touched: an answer, the bare stage around them, or anything else on it. */
export type Touched = { answer: string } | 'stage' | 'words'

export function touch(run: Run, now: number, what: Touched) {
  if (run.held || now < run.deafUntil) return
  if (run.phase === 'waiting') return handleFaul(run, now)
  const prompt = run.currentPrompt
  if (run.phase !== 'challenge' || !prompt) return
  if (prompt.type === 'donttap' || prompt.type === 'anywhere')
    return handleTap(run, now, prompt.type === 'anywhere')
  if (typeof what === 'object') return handleTap(run, now, what.answer === prompt.target)
  // The zones fill the stage: there is nothing to miss.
  if (what === 'stage' && prompt.type !== 'direction') handleTap(run, now, false)
}

function record(run: Run, now: number, round: Round) {
  run.rounds.push(round)
  run.phase = 'card'
  run.deafUntil = now + HEAT_MS
  run.cues.push(round.faul ? 'faul' : round.correct ? 'correct' : 'wrong')
  after(run, now, CARD_MS, later => {
    run.deafUntil = later + MEANT_MS
    closeCard(run, later)
  })
}

function handleFaul(run: Run, now: number) {
  record(run, now, { type: 'faul', correct: false, timeMs: FAUL_MS, faul: true })
}

function handleTap(run: Run, now: number, correct: boolean, fixed?: number) {
  const reaction = fixed ?? now - run.promptStartTime
  const type = run.currentPrompt!.type
  record(run, now, { type, correct, timeMs: reaction + (correct ? 0 : WRONG_MS), faul: false })
}

export function tapCard(run: Run, now: number) {
  if (now >= run.deafUntil) closeCard(run, now)
}

/** By a tap or by itself. */
export function closeCard(run: Run, now: number) {
  if (run.phase !== 'card') return
  run.currentRound++
  if (run.currentRound < TOTAL_ROUNDS) return startRound(run, now)
  run.phase = 'over'
  run.next = undefined
  run.cues.push('over')
}

/** Another app covers the page: the round that runs begins anew when it is gone. */
export function hold(run: Run) {
  run.held = true
  if (run.phase === 'waiting' || run.phase === 'challenge') startRound(run, 0)
}
export function resume(run: Run, now: number) {
  if (!run.held) return
  run.held = false
  if (run.phase === 'waiting') startRound(run, now)
}
