/*
 * Leads a battle from aiming through flying and resolve to the next aiming or the end. commitShot
 * starts the flight; from there step, called once per tick, does the rest. The wind and drop of
 * the coming turn travel inside the Shot and wait in battle.pendingTurn until the pause is over.
 * battle.steps starts again at 0 with each turn and once more when the last shot is down.
 */
import { type Battle, type Environment, type Key, otherOf, randomWind } from './battle.ts'
import { fallSince, resolveDropPickups, spawnDrop, updateDrops } from './drops.ts'
import { ammoOf, FUEL_PER_TURN, type Tank } from './tank.ts'
import { advanceShots, fireVolley } from './volley.ts'
import { isWeapon, type WeaponId } from './weapons.ts'

/** Steps in a second. */
export const RATE = 60
export const TURN_TIME_SEC = 22
export const MAX_TURNS_EACH = 12
/**
 * At 60 steps a second this makes 51 steps.
 */
const SHOT_PAUSE_MS = 850
const MAX_DROPS = 3

/** All that decides a turn. */
export interface Shot {
  weapon: WeaponId
  angle: number
  power: number
  wind: number
  /** How long the turn lasted. */
  steps: number
  next: Environment
}

/**
 * Also the number, from 0, of the shot that comes next.
 */
export const shotsFired = ({ turnsTaken }: Battle) => turnsTaken.host + turnsTaken.rival
export const turnTimeLeft = ({ steps }: Battle) => Math.max(0, TURN_TIME_SEC - steps / RATE)

/** While a shot is being fired; it counts already. */
function rollNextEnvironment(battle: Battle): Environment {
  const { random, drops } = battle
  const wind = randomWind(random)
  // The first shot never brings a drop. The order matters: with MAX_DROPS lying about, no further
  // number is drawn from battle.random.
  if (shotsFired(battle) + 1 < 2 || drops.length >= MAX_DROPS || random() >= 0.5) return { wind }
  const x = Math.round(1000 * (0.2 + 0.6 * random()))
  return { wind, drop: { x, kind: random() < 0.6 ? 'health' : 'shield' } }
}

/** What this tank fires now, and the turn after it. */
export const prepareShot = (battle: Battle, { weapon, angle, power }: Tank): Shot => ({
  weapon,
  angle,
  power,
  wind: battle.wind,
  steps: battle.steps,
  next: rollNextEnvironment(battle),
})

export function commitShot(battle: Battle, key: Key, { weapon, angle, power, wind, steps, next }: Shot) {
  const tank = battle.tanks[key]
  // An unknown weapon or one without ammunition becomes a shell, which is never counted down.
  const fired = isWeapon(weapon) && ammoOf(tank, weapon) ? weapon : 'shell'
  if (fired !== 'shell') tank.ammo[fired]--
  Object.assign(tank, { weapon: fired, angle, power })
  battle.turnsTaken[key]++
  battle.pendingTurn = next
  fallSince(battle, steps)
  fireVolley(battle, key, fired, angle, power, wind)
  battle.phase = 'flying'
  battle.happens.fired?.(tank)
}

function applyNextTurn(battle: Battle) {
  const { wind, drop } = battle.pendingTurn ?? rollNextEnvironment(battle)
  battle.pendingTurn = undefined
  battle.wind = wind
  // Before beginTurn, whose copy in turnDrops has to include the new drop.
  if (drop) spawnDrop(battle, drop.x, drop.kind)
  beginTurn(battle, otherOf(battle.shooter))
}

export function beginTurn(battle: Battle, shooter: Key) {
  const tank = battle.tanks[shooter]
  Object.assign(battle, { shooter, phase: 'aiming', steps: 0 })
  battle.turnDrops = structuredClone(battle.drops)
  tank.fuel = FUEL_PER_TURN
  // Its last one is gone: aiming goes on with what will fly.
  if (!ammoOf(tank, tank.weapon)) tank.weapon = 'shell'
}

function finalizeTurn(battle: Battle) {
  // Comes before health is read, so that whatever a pickup changes there still counts.
  resolveDropPickups(battle)
  const { tanks, turnsTaken } = battle
  // The smaller count decides, so the second player gets a twelfth turn as well.
  const isOver =
    !tanks.host.hp || !tanks.rival.hp || Math.min(turnsTaken.host, turnsTaken.rival) >= MAX_TURNS_EACH
  if (isOver) battle.phase = 'ended'
  else applyNextTurn(battle)
}

/** A sixtieth of a second. */
export function step(battle: Battle) {
  if (battle.phase === 'lobby' || battle.phase === 'ended') return
  battle.steps++
  if (battle.phase === 'flying') {
    advanceShots(battle)
    if (!battle.shots.length) Object.assign(battle, { phase: 'resolve', steps: 0 })
  }
  updateDrops(battle)
  if (battle.phase === 'resolve' && battle.steps >= (SHOT_PAUSE_MS / 1000) * RATE) finalizeTurn(battle)
}
