import { clamp } from '../kit/numbers.ts'
import { H, type Terrain, topOfColumn, W } from './terrain.ts'
import { cos, sin } from './trig.ts'
import { WEAPONS, type WeaponId } from './weapons.ts'

export const TANK_W = 44
export const TANK_H = 20
export const CANNON_LEN = 26
export const HP_MAX = 120
export const MIN_POWER = 6
export const MAX_POWER = 24
export const FUEL_PER_TURN = 110
const DRIVE_STEP = 3
/** From a tank's middle to the field's edge, and to the other tank's middle. */
const EDGE = 0.6 * TANK_W
const APART = 1.3 * TANK_W
/** What it can't climb in one step. */
const WALL = 26

/** A barrel never lies quite flat. */
export const MIN_ANGLE = 0.05
export const MAX_ANGLE = Math.PI - MIN_ANGLE

export type Side = 'left' | 'right'

export interface Tank {
  /** Middle of its body. */
  x: number
  y: number
  hp: number
  /** It takes the edge off the next hit. */
  shield: boolean
  /** Units that it can still drive in this turn. */
  fuel: number
  /** What it has done to the other one. */
  dmgDealt: number
  side: Side
  /** Radians: 0 points to the right, a quarter turn up. */
  angle: number
  power: number
  weapon: WeaponId
  ammo: Record<Exclude<WeaponId, 'shell'>, number>
}

export const ammoOf = (tank: Tank, id: WeaponId) => (id === 'shell' ? WEAPONS.shell.stock : tank.ammo[id])

/** It stands on the column under its middle, at once: nothing falls, and no fall hurts. */
export function settleTank(terrain: Terrain, tank: Tank) {
  tank.y = Math.min(H - 10, topOfColumn(terrain, tank.x) - 10)
}

export function makeTank(terrain: Terrain, side: Side): Tank {
  const isLeft = side === 'left'
  const tank: Tank = {
    x: isLeft ? 0.13 * W : 0.87 * W,
    y: 0,
    hp: HP_MAX,
    shield: false,
    fuel: FUEL_PER_TURN,
    dmgDealt: 0,
    side,
    angle: isLeft ? Math.PI / 4 : 0.75 * Math.PI,
    power: (MIN_POWER + MAX_POWER) / 2,
    weapon: 'shell',
    ammo: { bigbomb: WEAPONS.bigbomb.stock, cluster: WEAPONS.cluster.stock, roller: WEAPONS.roller.stock },
  }
  settleTank(terrain, tank)
  return tank
}

/** Between the field's edges, and not into the other tank. */
export const withinReach = (x: number, { side }: Tank, other: Tank) =>
  side === 'left' ? clamp(x, EDGE, other.x - APART) : clamp(x, other.x + APART, W - EDGE)

/** One step of a drive; false when something is in its way, which costs nothing. */
export function driveTank(terrain: Terrain, tank: Tank, other: Tank, direction: -1 | 1): boolean {
  const step = Math.min(DRIVE_STEP, tank.fuel)
  const x = withinReach(tank.x + direction * step, tank, other)
  const moved = Math.abs(x - tank.x)
  if (moved < 0.5 || topOfColumn(terrain, tank.x) - topOfColumn(terrain, x) > WALL) return false
  tank.x = x
  tank.fuel = Math.max(0, tank.fuel - moved)
  settleTank(terrain, tank)
  return true
}

/** Where a shot begins, and how fast. */
export function shotStart({ x, y }: Tank, angle: number, power: number) {
  const [right, up] = [cos(angle), sin(angle)]
  return {
    x: x + right * (TANK_W / 2 + CANNON_LEN),
    y: y - 0.4 * TANK_H - up * CANNON_LEN,
    vx: right * power,
    vy: -up * power,
  }
}

/** The box reaches a little above the body. */
export const hitsTank = (x: number, y: number, tank: Tank) =>
  Math.abs(x - tank.x) <= TANK_W / 2 && y >= tank.y - 15 && y <= tank.y + 10
