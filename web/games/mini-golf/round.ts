import { clamp } from '../kit/numbers.ts'
import { type BallEvent, MAX_POWER, makeSim, putt, type Sim, STEP_MS, stepSim } from './ball.ts'
import { type Bot, type BotKey, type BotNews, makeBot, stepBot } from './bot.ts'
import { HOLES, type Place } from './course.ts'
import { capOf, maxedScore, sum } from './scoring.ts'

const BANNER_MS = 2200
export const SINK_ANIM_MS = 350
const COUNT_STEP_MS = 700
/** "3", "2", "1", "GO". */
const COUNT_STEPS = 4
const MIN_POWER = 0.5

export interface Happenings {
  /** To the own ball. */
  rolled: (event: BallEvent) => void
  /** The hole is over; `maxed`: given up at the cap. */
  holed: (score: number, maxed: boolean) => void
  /** A step of the countdown, from 0. */
  counted: (step: number) => void
  holeBegan: () => void
  bot: (news: BotNews) => void
  finished: () => void
}

export interface Round {
  phase: 'lobby' | 'countdown' | 'play' | 'banner' | 'clubhouse'
  holeIdx: number
  sim: Sim
  holeScores: (number | undefined)[]
  /**
   * The round's own clock: it goes on with every step. Gates stand at the same place at the same step on quick phones
   * and slow ones, and time that a hidden page has missed doesn't count.
   */
  now: number
  holeStartMs: number
  /** The ball drops into the cup: since when, and from where. */
  sinkAnim: ({ t0: number } & Place) | undefined
  bannerUntil: number
  countStartMs: number
  countStep: number
  bot: Bot | undefined
  readonly happens: Happenings
}

export const makeRound = (happens: Happenings): Round => ({
  phase: 'lobby',
  holeIdx: 0,
  sim: makeSim(),
  holeScores: [],
  now: 0,
  holeStartMs: 0,
  sinkAnim: undefined,
  bannerUntil: 0,
  countStartMs: 0,
  countStep: -1,
  bot: undefined,
  happens,
})

export const holeOf = ({ holeIdx }: Round) => HOLES[holeIdx]!
/** Strokes on a hole that isn't over. */
export const strokesHere = ({ holeScores, holeIdx, sim }: Round) =>
  holeScores[holeIdx] === undefined ? sim.strokes : 0
export const totalStrokes = (round: Round) => sum(round.holeScores) + strokesHere(round)

function loadHole(round: Round, holeIdx: number, strokes = 0) {
  const { x, y } = HOLES[holeIdx]!.start
  Object.assign(round, { holeIdx, sim: makeSim(x, y), sinkAnim: undefined, holeStartMs: round.now })
  round.sim.strokes = strokes
  round.happens.holeBegan()
}

/** What was played of a round before its page was loaded anew. */
export interface Standing {
  holeScores: number[]
  strokes: number
}

export interface Plan {
  bot?: BotKey
  /** Both players of a duel start together. */
  counts?: boolean
  standing?: Standing
}
export function startRound(round: Round, { bot, counts, standing }: Plan) {
  const { holeScores, strokes } = standing ?? { holeScores: [], strokes: 0 }
  Object.assign(round, {
    phase: counts ? 'countdown' : 'play',
    holeScores: [...holeScores],
    countStartMs: round.now,
    countStep: -1,
    bot: bot && makeBot(bot, round.now),
  })
  loadHole(round, holeScores.length, strokes)
}

/** Whether the ball can be putted now. */
export const canPutt = (round: Round) =>
  round.phase === 'play' && !round.sim.moving && !round.sinkAnim && round.sim.strokes < capOf(holeOf(round))

/** A putt; tells whether it was taken. */
export function shoot(round: Round, angle: number, power: number): boolean {
  if (!canPutt(round)) return false
  putt(round.sim, angle, clamp(power, MIN_POWER, MAX_POWER))
  return true
}

function holeOut(round: Round, score: number, maxed: boolean) {
  round.sinkAnim = undefined
  round.holeScores[round.holeIdx] = score
  round.phase = 'banner'
  round.bannerUntil = round.now + BANNER_MS
  round.happens.holed(score, maxed)
}

/** Nobody has to read a result to its end. */
export function skipBanner(round: Round) {
  if (round.phase === 'banner') round.bannerUntil = 0
}

function playOn(round: Round) {
  const { sim, sinkAnim, now, happens } = round
  const hole = holeOf(round)
  for (const event of stepSim(sim, hole, now - round.holeStartMs)) {
    if (event.type === 'sink') round.sinkAnim = { t0: now, x: sim.ball.x, y: sim.ball.y }
    happens.rolled(event)
    if (event.type === 'rest' && sim.strokes >= capOf(hole)) holeOut(round, maxedScore(hole), true)
  }
  if (sinkAnim && now - sinkAnim.t0 >= SINK_ANIM_MS) holeOut(round, sim.strokes, false)
}

function count(round: Round) {
  const step = Math.floor((round.now - round.countStartMs) / COUNT_STEP_MS)
  if (step === round.countStep) return
  round.countStep = step
  if (step < COUNT_STEPS) return round.happens.counted(step)
  round.phase = 'play'
  loadHole(round, round.holeIdx, round.sim.strokes)
}

function advance(round: Round) {
  if (round.holeIdx + 1 < HOLES.length) {
    round.phase = 'play'
    loadHole(round, round.holeIdx + 1)
  } else {
    round.phase = 'clubhouse'
    round.happens.finished()
  }
}

/** A sixtieth of a second. */
export function stepRound(round: Round) {
  round.now += STEP_MS
  const { phase, bot, now, happens } = round
  if (phase === 'countdown') count(round)
  if (phase === 'banner' && now >= round.bannerUntil) advance(round)
  if (phase === 'play') playOn(round)
  if (bot && (phase === 'play' || phase === 'clubhouse'))
    for (const news of stepBot(bot, now)) happens.bot(news)
}
