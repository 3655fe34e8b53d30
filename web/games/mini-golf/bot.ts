import { clamp } from '../kit/numbers.ts'
import { hashSeed } from '../kit/random.ts'
import { type BallEvent, MAX_POWER, makeSim, putt, type Sim, stepSim } from './ball.ts'
import { HOLES, type Place } from './course.ts'
import { capOf, maxedScore, sum } from './scoring.ts'

export const BOTS = {
  bogey: { name: 'Bogey', tint: '#fb7185', aimDeg: 9, pwr: 0.18, delay: [3200, 4500] },
  birdie: { name: 'Birdie', tint: '#22d3ee', aimDeg: 5, pwr: 0.1, delay: [2600, 3800] },
  eagle: { name: 'Eagle', tint: '#94a3b8', aimDeg: 2.5, pwr: 0.05, delay: [2200, 3200] },
} as const
export type BotKey = keyof typeof BOTS
export type BotChoice = BotKey | 'none'
export const BOT_NAMES: readonly BotChoice[] = ['none', 'bogey', 'birdie', 'eagle']

/** A waypoint that lies closer than this has been reached. */
const REACHED = 45
const FIRST_PUTT_MS = 2200
/** Units that a putt rolls for each unit of its power. */
const ROLL = 62
const MIN_POWER = 0.8
/** What is left of its errors after a ball in the water. */
const LEARNT = 0.15

/** Numbers from 0 up to 1, the same for the same text. */
export function makeRng(seed: string): () => number {
  let state = hashSeed(seed) || 1
  return () => {
    state = (Math.imul(state, 1103515245) + 12345) | 0
    return ((state >>> 16) & 0x7fff) / 32768
  }
}

export interface Bot {
  key: BotKey
  def: (typeof BOTS)[BotKey]
  rng: () => number
  sim: Sim
  holeIdx: number
  holeScores: (number | undefined)[]
  /** The next waypoint of the hole. */
  pathProgress: number
  /** Balls of this hole that went into the water. */
  splashes: number
  /** Its own clock of the hole. */
  holeStartMs: number
  nextShotMs: number
  finished: boolean
}

export type BotNews =
  | { type: 'ball'; event: BallEvent; hole: number }
  | { type: 'sank' | 'maxed'; hole: number; score: number }
  | { type: 'finished' }

export const makeBot = (key: BotKey, now: number, seed = Date.now()): Bot => ({
  key,
  def: BOTS[key],
  rng: makeRng(`bot-${key}-${seed}`),
  sim: makeSim(HOLES[0]!.start.x, HOLES[0]!.start.y),
  holeIdx: 0,
  holeScores: [],
  pathProgress: 0,
  splashes: 0,
  holeStartMs: now,
  nextShotMs: now + FIRST_PUTT_MS,
  finished: false,
})

export const botTotal = ({ holeScores, holeIdx, sim }: Bot) =>
  sum(holeScores) + (holeScores[holeIdx] === undefined ? sim.strokes : 0)

/** A number between `-most` and `most`. The same putt once more is a steadier one: water has shown where it went wrong. */
const stray = ({ rng, splashes }: Bot, most: number) => (rng() - 0.5) * 2 * most * LEARNT ** splashes

function botTakeShot(bot: Bot) {
  const { ball } = bot.sim
  const hole = HOLES[bot.holeIdx]!
  const target = hole.botPath[bot.pathProgress] ?? hole.hole
  const [dx, dy] = [target.x - ball.x, target.y - ball.y]
  const angle = Math.atan2(dy, dx) + (stray(bot, bot.def.aimDeg) * Math.PI) / 180
  const power = clamp(Math.hypot(dx, dy) / ROLL, MIN_POWER, MAX_POWER)
  putt(bot.sim, angle, clamp(power * (1 + stray(bot, bot.def.pwr)), MIN_POWER, MAX_POWER))
}

function holeOut(bot: Bot, type: 'sank' | 'maxed', score: number, now: number): BotNews[] {
  const { holeIdx, rng } = bot
  bot.holeScores[holeIdx] = score
  const news: BotNews[] = [{ type, hole: holeIdx, score }]
  const next = HOLES[holeIdx + 1]
  if (!next) {
    bot.finished = true
    return [...news, { type: 'finished' }]
  }
  Object.assign(bot, {
    holeIdx: holeIdx + 1,
    sim: makeSim(next.start.x, next.start.y),
    pathProgress: 0,
    splashes: 0,
    holeStartMs: now,
    nextShotMs: now + 1400 + rng() * 1200,
  })
  return news
}

const isNear = (a: Place, b: Place | undefined) => !!b && Math.hypot(a.x - b.x, a.y - b.y) < REACHED

/** A sixtieth of a second of a bot's round, and what is told of it. */
export function stepBot(bot: Bot, now: number): BotNews[] {
  const { sim, holeIdx, def } = bot
  const hole = HOLES[holeIdx]!
  if (!sim.moving) {
    if (!bot.finished && now >= bot.nextShotMs) botTakeShot(bot)
    return []
  }
  const news: BotNews[] = []
  for (const event of stepSim(sim, hole, now - bot.holeStartMs)) {
    news.push({ type: 'ball', event, hole: holeIdx })
    if (event.type === 'water') bot.splashes++
    if (event.type === 'portal' && hole.botPath[bot.pathProgress]) bot.pathProgress++
    if (event.type === 'sink') news.push(...holeOut(bot, 'sank', sim.strokes, now))
    if (event.type !== 'rest') continue
    if (sim.strokes >= capOf(hole)) {
      news.push(...holeOut(bot, 'maxed', maxedScore(hole), now))
      continue
    }
    while (isNear(sim.ball, hole.botPath[bot.pathProgress])) bot.pathProgress++
    const [least, most] = def.delay
    bot.nextShotMs = now + least + bot.rng() * (most - least)
  }
  return news
}
