import { clamp } from '../kit/numbers.ts'
import type { Race } from './race.ts'
import { ahead, segmentAt, wrap } from './track.ts'
import { CENTRIFUGAL, MAX_SPEED, RAMP_MAX_SPEED_GAIN, SEG_LEN } from './tuning.ts'

const BOT_DEFS = [
  { name: 'SWIFT', color: '#22d3ee', speedFactor: 0.93, aggro: 0.85 },
  { name: 'BLAZE', color: '#facc15', speedFactor: 0.84, aggro: 1.3 },
  { name: 'ACE', color: '#a78bfa', speedFactor: 0.76, aggro: 0.5 },
]

export type Bot = (typeof BOT_DEFS)[number] & {
  pos: number
  x: number
  speed: number
  /** Seconds. */
  stun: number
  spin: number
  /** To the side, after a hit. */
  knockX: number
  /** 0 to 3. */
  hits: number
}

export const resetBots = (): Bot[] =>
  BOT_DEFS.map((def, i) => ({
    ...def,
    pos: SEG_LEN * (25 + 40 * i),
    x: (i - 1) * 0.5,
    speed: MAX_SPEED * def.speedFactor * 0.5,
    stun: 0,
    spin: 0,
    knockX: 0,
    hits: 0,
  }))

/** Every hit slows a bot for the rest of the run. */
export const botSpeedCap = ({ speedFactor, hits }: Bot, rampT: number) =>
  MAX_SPEED * speedFactor * (1 - 0.1 * hits) * (1 + RAMP_MAX_SPEED_GAIN * rampT)

interface Manners {
  /** How far it looks ahead for bends and for traffic, in segments. */
  bends: number
  traffic: number
  /** What it makes of a bend. */
  lean: number
  /** Cars nearer to its own line are in its way; it passes them so far to the side. */
  width: number
  gap: number
  turn: number
}
type Driver = Pick<Bot, 'pos' | 'x'>

/** Where a driver without hands steers, -1 to 1. */
function steerOf({ track, cars }: Race, { pos, x }: Driver, manners: Manners): number {
  const { bends, traffic, lean, width, gap, turn } = manners
  // To the inside: a bend pushes everybody out of it.
  let target = segmentAt(track, pos + bends * SEG_LEN).curve * lean
  for (const { z, offset } of cars)
    if (ahead(track, pos, z) < traffic * SEG_LEN && Math.abs(offset - x) < width)
      target = offset > 0 ? offset - gap : offset + gap
  return clamp((target - x) * turn, -1, 1)
}

const botSteer = (race: Race, bot: Bot) =>
  steerOf(race, bot, {
    bends: 22,
    traffic: 24,
    lean: 0.13 * bot.aggro,
    width: 0.48,
    gap: 0.88,
    turn: 1.8 + 0.4 * bot.aggro,
  })

/** Steers the demo drive. */
export const autoPilot = (race: Race) =>
  steerOf(race, race.player, { bends: 24, traffic: 26, lean: 0.12, width: 0.45, gap: 0.85, turn: 2.2 })

export function simBots(race: Race, dt: number) {
  const { track, bots, rampT } = race
  for (const bot of bots) {
    const cap = botSpeedCap(bot, rampT)
    bot.spin = Math.max(0, bot.spin - dt)
    if (bot.stun > 0) {
      bot.stun = Math.max(0, bot.stun - dt)
      bot.x = clamp(bot.x + bot.knockX * dt * 2.5, -2.1, 2.1)
      bot.knockX *= 1 - 3 * dt
      bot.speed += (0.4 * cap - bot.speed) * dt * 1.2
    } else {
      const steer = botSteer(race, bot)
      bot.speed += (cap - bot.speed) * dt * 1.5
      const share = bot.speed / MAX_SPEED
      const push = 2 * share * segmentAt(track, bot.pos).curve * CENTRIFUGAL
      bot.x = clamp(bot.x + (steer * 2 * Math.min(1, share + 0.25) - push) * dt, -1.8, 1.8)
    }
    bot.pos = wrap(bot.pos + bot.speed * dt, track)
  }
}
