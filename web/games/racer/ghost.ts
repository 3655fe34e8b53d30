import { clamp, clampNum, ease, num } from '../kit/numbers.ts'
import type { Race } from './race.ts'
import { relZ, wrap } from './track.ts'
import { MAX_SPEED, METERS_PER_UNIT, NITRO_FACTOR, RAMP_MAX_SPEED_GAIN } from './tuning.ts'

/** The opponent's car, as far as their page tells of it. */
export interface Ghost {
  /** Where it is shown. */
  z: number
  x: number
  /** Where it was when it was last heard of, and how fast it has come there, in units a second. */
  tz: number
  tx: number
  speed: number
  /** On the race's clock: the last word's arrival, and when it was true, by the time that each has raced. */
  lastSeen: number
  toldAt: number
}

/** Milliseconds without a word, after which it is gone. */
const AWAY_MS = 5000
/** So long it is taken to drive on as it did. */
const GUESS_MS = 1000
/** Two who start together are never farther apart in time. */
const APART_MS = 2000
const FASTEST = MAX_SPEED * NITRO_FACTOR * (1 + RAMP_MAX_SPEED_GAIN)

/** What is sent: the place on the loop, not the distance, and the milliseconds of the own race until there. */
export const ownState = ({ player, now, startedAt }: Race) => ({
  z: Math.round(player.pos),
  x: Math.round(player.x * 100) / 100,
  t: Math.round(now() - startedAt),
})

export function hearGhost(race: Race, payload: unknown) {
  const { track, ghost } = race
  const told = Object(payload) as { z?: unknown; x?: unknown; t?: unknown }
  const now = race.now()
  const [z, x] = [num(told.z, Number.NaN), num(told.x, Number.NaN)]
  if (Number.isNaN(z + x)) return
  // Without it, the way of a message would make each see the other behind.
  const raced = race.phase === 'playing' ? race.startedAt + num(told.t, now - race.startedAt) : now
  const toldAt = clamp(raced, now - APART_MS, now + APART_MS)
  const at = { tz: wrap(z, track), tx: clampNum(x, -2.2, 2.2), lastSeen: now, toldAt }
  if (!ghost) {
    race.ghost = { z: at.tz, x: at.tx, speed: 0, ...at }
    return
  }
  const seconds = (toldAt - ghost.toldAt) / 1000
  // Messages without a time that waited together say nothing about speed.
  if (seconds > 0.03)
    ghost.speed = ease(ghost.speed, clamp(relZ(track, ghost.tz, at.tz) / seconds, 0, FASTEST), 0.8)
  Object.assign(ghost, at)
}

/** Once a frame, `dt` in seconds: towards where it should be by now. */
export function lerpGhost(race: Race, dt: number) {
  const { ghost, track } = race
  if (!ghost) return
  const silent = race.now() - ghost.lastSeen
  if (silent > AWAY_MS) {
    race.ghost = undefined
    return
  }
  const since = ghost.lastSeen - ghost.toldAt + Math.min(silent, GUESS_MS)
  const target = ghost.tz + (ghost.speed * since) / 1000
  const moved = silent < GUESS_MS ? ghost.z + ghost.speed * dt : ghost.z
  ghost.z = wrap(moved + relZ(track, wrap(moved, track), wrap(target, track)) * Math.min(1, 10 * dt), track)
  ghost.x = ease(ghost.x, ghost.tx, 10 * dt)
}

/** Meters that the opponent is ahead. */
export const leadOf = ({ ghost, player, track }: Race) =>
  ghost && relZ(track, player.pos, ghost.z) * METERS_PER_UNIT
