import { clamp } from '../kit/numbers.ts'
import { isTarget, moveFlock, spawnDuck, spawnFormation } from './flock.ts'
import { between, endHunt, type Hunt, progress } from './hunt.ts'
import { addPopup, ageMarks, driftClouds, startWindGust } from './marks.ts'
import {
  FORMATION_CHANCE,
  FORMATION_COOLDOWN,
  GOLDEN_HOUR_SECS,
  HAWK_SPAWN_PROGRESS,
  SHAKE_SECS,
} from './tables.ts'

/** Birds that cross the sky while nobody hunts. */
const BACKDROP = 3

/** Its time follows the clock of the match alone: who looks away for a while can't move it. */
function passGoldenHour(hunt: Hunt) {
  const since = hunt.matchDuration / 2 - hunt.timeLeft
  const wasOn = hunt.goldenHourT > 0
  hunt.goldenHourT = since < 0 ? 0 : clamp(GOLDEN_HOUR_SECS - since, 0, Math.max(0, hunt.timeLeft))
  const isOn = hunt.goldenHourT > 0
  if (isOn && !hunt.goldenHourDone) hunt.happens.heard?.('goldenHour')
  hunt.goldenHourDone ||= since >= 0
  if (isOn !== wasOn) hunt.happens.golden?.(isOn)
}

function callHawk(hunt: Hunt) {
  if (hunt.hawkSpawned || progress(hunt) < HAWK_SPAWN_PROGRESS) return
  hunt.hawkSpawned = true
  hunt.happens.heard?.('hawkScreech')
  spawnDuck(hunt, false, 'hawk')
  addPopup(hunt, hunt.width / 2, 0.3 * hunt.height, 'HAWK INCOMING!', '#ef4444')
  hunt.shakeT = SHAKE_SECS / 2
}

function spawn(hunt: Hunt, dt: number) {
  const p = progress(hunt)
  hunt.spawnIn -= dt
  if (hunt.spawnIn > 0 || hunt.ducks.filter(isTarget).length >= 3 + Math.round(4 * p)) return
  const rested = hunt.worldT - hunt.lastFormationAt > FORMATION_COOLDOWN
  if (rested && hunt.random() < FORMATION_CHANCE) spawnFormation(hunt)
  else spawnDuck(hunt)
  hunt.spawnIn = 1.05 - 0.6 * p + between(hunt, 0, 0.35)
}

/** Bots don't shoot: they are paid by the second. */
function payBots(hunt: Hunt, seconds: number) {
  hunt.botAccum += seconds
  while (hunt.botAccum >= 1) {
    hunt.botAccum--
    for (const bot of hunt.players)
      if (bot.kind === 'bot')
        bot.score += Math.round((bot.state.rate ?? 100) * (1 + between(hunt, -0.35, 0.35)))
    hunt.happens.second?.()
  }
}

function play(hunt: Hunt, dt: number, clock: number) {
  hunt.timeLeft -= clock
  passGoldenHour(hunt)
  callHawk(hunt)
  if (hunt.windT <= 0 && hunt.worldT >= hunt.windNextAt) startWindGust(hunt)
  spawn(hunt, dt)
  payBots(hunt, clock)
  if (hunt.timeLeft <= 0) endHunt(hunt)
}

/**
 * Moves everything on by `dt` seconds, at most a twentieth of one. The match's clock can run by more: two who play
 * against each other have the same time, however slowly a phone draws.
 */
export function update(hunt: Hunt, dt: number, clock = dt) {
  hunt.worldT += dt
  driftClouds(hunt, dt)
  // Also after the match: a gust that stays would hold the birds back for good.
  for (const effect of ['windT', 'slowmoT', 'frenzyT', 'shakeT'] as const)
    hunt[effect] = Math.max(0, hunt[effect] - dt)
  if (hunt.running) play(hunt, dt, clock)
  else if (hunt.ducks.filter(({ ambient }) => ambient).length < BACKDROP && hunt.random() < 0.5 * dt)
    spawnDuck(hunt, true)
  moveFlock(hunt, dt)
  ageMarks(hunt, dt)
}
