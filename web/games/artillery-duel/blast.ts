/*
 * Works out one explosion for ground, tanks and drops. The crater comes first; the tanks are then
 * hurt where they stood, and only after that do they settle on the changed ground.
 */
import { type Battle, type Key, keysOf, otherOf } from './battle.ts'
import type { Point } from './flight.ts'
import { settleTank, TANK_W } from './tank.ts'
import { carveCrater } from './terrain.ts'

/** Tanks are hurt so much farther than the ground is. */
const DAMAGE_BONUS_R = 22
const SHIELD_MULT = 0.4
const DIRECT = 0.55 * TANK_W

/** Browsers don't agree on the last digit of `Math.hypot`. */
const distance = (a: Point, b: Point) => Math.sqrt((a.x - b.x) ** 2 + (a.y - b.y) ** 2)

export function explode(battle: Battle, at: Point, blastR: number, dmg: number, shooterKey: Key) {
  const { terrain, tanks, happens } = battle
  const reach = blastR + DAMAGE_BONUS_R
  let anyDirect = false
  carveCrater(terrain, at.x, at.y, blastR)

  for (const key of keysOf(battle)) {
    const tank = tanks[key]
    const d = distance(tank, at)
    // Falls in a straight line to 0 at `reach`: a dmg of 40 at a quarter of it gives 30, and a
    // shield would turn 30 into 12.
    let damage = Math.round(dmg * (1 - d / reach))
    if (!tank.hp || damage <= 0) continue
    const isDirect = d < DIRECT
    if (isDirect) damage = Math.round(1.3 * damage)
    if (tank.shield) {
      damage = Math.round(SHIELD_MULT * damage)
      tank.shield = false
      happens.shielded?.(tank)
    }
    tank.hp = Math.max(0, tank.hp - damage)
    // A tank that hurts itself earns nothing.
    if (key !== shooterKey) tanks[otherOf(key)].dmgDealt += damage
    anyDirect ||= isDirect
    happens.hurt?.(tank, damage, isDirect)
  }
  battle.drops = battle.drops.filter(drop => distance(drop, at) > blastR + 6)
  for (const tank of Object.values(tanks)) settleTank(terrain, tank)
  battle.lastImpact[shooterKey] = { x: at.x, y: at.y }
  happens.exploded?.(at, blastR, anyDirect)
}
