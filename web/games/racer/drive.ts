/*
 * Moves the player's car and the traffic on by one step and settles what they run into. Boost and
 * speed come first, then steering and the new place on the track, then the score, and last the
 * encounters, which need the place before and after the move. A crash sets a spin and a time of
 * grace that the later checks and steps respect. In the lobby the autopilot steers and nobody
 * crashes.
 */
import { clamp } from '../kit/numbers.ts'
import { autoPilot } from './bots.ts'
import { floatText, spark } from './effects.ts'
import { countScore, metersOf, type Race } from './race.ts'
import { relZ, segmentAt, wrap } from './track.ts'
import { makeCar } from './traffic.ts'
import {
  ACCEL,
  BRAKE_DECEL,
  CENTRIFUGAL,
  CRASH_INVULN_MS,
  ENDLESS_CAR_EVERY_M,
  MAX_SPEED,
  NEAR_MISS_BONUS,
  NEAR_MISS_CHAIN_MS,
  NEAR_MISS_MAX_MULT,
  NITRO_DRAIN,
  NITRO_FACTOR,
  NITRO_REGEN,
  OFFROAD_DECEL,
  OFFROAD_MAX,
  RAMP_MAX_SPEED_GAIN,
  SEG_LEN,
  STEP,
  TRAFFIC_COUNT,
} from './tuning.ts'

const GOLD = '#facc15'
const RED = '#ef4444'
/** Held on an empty meter, a boost waits for so much; otherwise it would stutter. */
const AGAIN = 25

/** One step of the player's car and of the traffic. */
export function simStep(race: Race, dt = STEP) {
  const { player, track } = race
  const now = race.now()
  const isDemo = race.phase === 'lobby'
  const steer = isDemo ? autoPilot(race) : race.input.steer
  // Before `accelerate`, which reads whether the boost is active.
  boost(race, dt)
  accelerate(race, dt)

  const share = player.speed / MAX_SPEED
  if (player.spin <= 0) {
    player.x += steer * dt * 2.1 * Math.min(1, share + 0.25)
    // Hands off, the car finds back to the middle.
    if (!steer) player.x -= Math.sign(player.x) * Math.min(Math.abs(player.x), dt * 0.55 * share)
  }
  // Bends push a spinning car too, though it can't steer against them.
  player.x -= dt * 2 * share * segmentAt(track, player.pos).curve * CENTRIFUGAL
  player.x = clamp(player.x, -2.1, 2.1)
  const from = player.pos
  player.pos = wrap(from + player.speed * dt, track)
  player.distance += player.speed * dt

  if (race.mode === 'endless') addTraffic(race)
  countScore(player)
  // A best score of 0 means that there is no record to beat; the flag keeps the message to once.
  if (
    race.phase === 'playing' &&
    !player.bestNotified &&
    race.bestScore > 0 &&
    player.score > race.bestScore
  ) {
    player.bestNotified = true
    floatText(race, 'NEW RECORD!', GOLD)
    race.happens.passedBest?.()
  }
  // Runs in the lobby as well, because it also moves the traffic.
  meetTraffic(race, from, dt, now)
  // After a crash into traffic the spin is set, so the same step can't count a second one.
  if (!isDemo && !race.inDuel) meetBots(race, now)
}

function boost({ phase, player, input, happens }: Race, dt: number) {
  const wants = phase !== 'lobby' && input.nitro
  // Held down, an emptied meter must refill to 25 before the boost returns. Letting go clears this
  // at once: pressing again at 10 boosts.
  if (!wants || player.nitro >= AGAIN) player.spent = false
  else if (player.nitro <= 1) player.spent = true
  const active = wants && !player.spent && player.spin <= 0
  // Told only when a boost sets in, not at each step of it.
  if (active && !player.nitroActive) happens.boosted?.()
  player.nitroActive = active
  player.nitro = clamp(player.nitro + (active ? -NITRO_DRAIN : NITRO_REGEN) * dt, 0, 100)
}

function accelerate(race: Race, dt: number) {
  const { player, rampT } = race
  const ramped = MAX_SPEED * (1 + RAMP_MAX_SPEED_GAIN * rampT)
  if (player.spin > 0) {
    player.spin = Math.max(0, player.spin - dt)
    player.speed = Math.max(0.15 * MAX_SPEED, player.speed - BRAKE_DECEL * dt)
  } else player.speed += ACCEL * (player.nitroActive ? 1.6 : 1) * dt
  // The road ends at 1 on either side; beyond it, a fast car is slowed down to the off-road limit
  // but no further.
  if (Math.abs(player.x) > 1 && player.speed > OFFROAD_MAX) {
    player.speed = Math.max(OFFROAD_MAX, player.speed - OFFROAD_DECEL * dt)
    if (race.random() < 0.3) race.shake = Math.max(race.shake, 0.25)
  }
  // When a boost ends, the excess speed is gone at once.
  player.speed = Math.min(player.speed, player.nitroActive ? ramped * NITRO_FACTOR : ramped)
  player.topSpeed = Math.max(player.topSpeed, player.speed)
}

/** The longer an endless run, the fuller the road. New cars come from beyond what can be seen. */
function addTraffic({ player, cars, track, random }: Race) {
  // While the road is full, the next mark stays where it is.
  if (metersOf(player) <= player.nextCarAtM || cars.length >= 2 * TRAFFIC_COUNT) return
  player.nextCarAtM += ENDLESS_CAR_EVERY_M
  cars.push(makeCar(wrap(player.pos + SEG_LEN * (190 + random() * 60), track), random))
}

/** Only who drives into somebody crashes: nobody sees who comes from behind. */
function meetTraffic(race: Race, from: number, dt: number, now: number) {
  const { player, track } = race
  const isDemo = race.phase === 'lobby'
  for (const car of race.cars) {
    // Taken before the car moves and compared after both have moved, so that a pass between two
    // steps isn't missed.
    const before = relZ(track, from, car.z)
    car.z = wrap(car.z + car.speed * dt, track)
    const after = relZ(track, player.pos, car.z)
    // Only after the car was moved, or traffic would freeze during a spin.
    if (isDemo || player.spin > 0) continue
    const gap = Math.abs(car.offset - player.x)
    // Half a lap away, somebody ahead turns into somebody behind, too.
    const isPassed = before > 0 && after <= 0 && before - after < 10 * SEG_LEN
    if (isPassed && gap > 0.3 && gap < 0.62 && player.speed > 0.65 * MAX_SPEED) skim(race)
    const touches = after > -0.3 * SEG_LEN && after < 1.1 * SEG_LEN && gap < 0.3
    if (touches && now > player.crashedUntil && car.speed < player.speed) crash(race)
  }
}

/** Close past somebody at speed; the next one soon after counts for more. */
function skim(race: Race) {
  const { player } = race
  const now = race.now()
  player.nearMisses++
  // Three passes, each within the time allowed, count 1, 2, 3; a late one starts again at 1.
  player.missCombo = now < player.missComboExpire ? player.missCombo + 1 : 1
  player.missComboExpire = now + NEAR_MISS_CHAIN_MS
  const multiplier = Math.min(player.missCombo, NEAR_MISS_MAX_MULT)
  const points = NEAR_MISS_BONUS * multiplier
  player.bonusPoints += points
  floatText(race, multiplier > 1 ? `NEAR MISS x${multiplier} +${points}` : `NEAR MISS +${points}`, GOLD)
  race.flare = Math.max(race.flare, 0.4 + 0.12 * multiplier)
  race.happens.skimmed?.(multiplier)
}

function meetBots(race: Race, now: number) {
  const { player, track } = race
  if (player.spin > 0 || now <= player.crashedUntil) return
  const hit = race.bots.find(
    ({ stun, pos, x, speed }) =>
      stun <= 0 &&
      speed < player.speed &&
      Math.abs(relZ(track, player.pos, pos)) < SEG_LEN &&
      Math.abs(x - player.x) < 0.35,
  )
  if (!hit) return
  crash(race)
  // A stunned bot is passed over by the search above.
  hit.stun = 1.8
  hit.spin = 1
  // Away from the player's side.
  hit.knockX = player.x < hit.x ? 1.4 : -1.4
  hit.speed = 0.08 * MAX_SPEED
  hit.hits = Math.min(3, hit.hits + 1)
  // The number matches `botSpeedCap`, which takes 10% per hit, 30% at most.
  floatText(race, `HIT ${hit.name}! -${10 * hit.hits}% SPD`, hit.color)
}

function crash(race: Race) {
  const { player } = race
  // Outlasting the spin or not, both must be over before the next crash.
  player.crashedUntil = race.now() + CRASH_INVULN_MS
  player.spin = 0.9
  player.crashes++
  player.missCombo = 0
  if (race.mode === 'endless') {
    const left = --player.lives
    floatText(race, left > 1 ? `${left} LIVES LEFT` : left ? '1 LIFE LEFT' : 'WRECKED!', RED)
  }
  player.speed = 0.18 * MAX_SPEED
  race.shake = 1
  floatText(race, 'CRASH!', RED)
  spark(race, '#fb923c', 26, 240)
  spark(race, RED, 18, 200)
  race.happens.crashed?.()
}
