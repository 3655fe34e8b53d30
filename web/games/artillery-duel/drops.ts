import { clamp } from '../kit/numbers.ts'
import { type Battle, keysOf } from './battle.ts'
import { HP_MAX, TANK_W } from './tank.ts'
import { type Terrain, topOfColumn } from './terrain.ts'

export const DROP_SIZE = 18
export const HEAL_AMOUNT = 36
/** Units a step, on its parachute. */
const FALL_SPEED = 2.4
const REACH = 0.7 * TANK_W

export type DropKind = 'health' | 'shield'
export const isDropKind = (kind: unknown): kind is DropKind => kind === 'health' || kind === 'shield'

/** A crate; `y` is its middle. */
export interface Drop {
  x: number
  y: number
  vy: number
  kind: DropKind
  /** From then on it never moves. */
  landed: boolean
}

export function spawnDrop(battle: Battle, x: number, kind: DropKind) {
  battle.drops.push({ x: Math.trunc(clamp(x, 40, 960)), y: 40, vy: 0, kind, landed: false })
}

export function updateDrops({ drops, terrain }: { drops: Drop[]; terrain: Terrain }) {
  for (const drop of drops) {
    if (drop.landed) continue
    drop.vy = Math.min(FALL_SPEED, drop.vy + 0.05)
    drop.y += drop.vy
    const ground = topOfColumn(terrain, drop.x) - DROP_SIZE / 2
    if (drop.y < ground) continue
    drop.y = ground
    drop.landed = true
  }
}

/** Puts the crates where they are so many steps after the turn began: both pages of a duel count the shooter's. */
export function fallSince(battle: Battle, steps: number) {
  battle.drops = structuredClone(battle.turnDrops)
  for (let n = 0; n < steps; n++) updateDrops(battle)
}

/** After a volley, whoever stands at a crate has it. */
export function resolveDropPickups(battle: Battle) {
  for (const key of keysOf(battle)) {
    const tank = battle.tanks[key]
    if (!tank.hp) continue
    for (const drop of battle.drops.toReversed()) {
      if (!drop.landed || Math.abs(drop.x - tank.x) >= REACH) continue
      battle.drops.splice(battle.drops.indexOf(drop), 1)
      if (drop.kind === 'health') tank.hp = Math.min(HP_MAX, tank.hp + HEAL_AMOUNT)
      else tank.shield = true
      battle.happens.taken?.(tank, drop)
    }
  }
}
