import type { Battle, Key } from './battle.ts'
import { explode } from './blast.ts'
import { computeFlight, type Hit, type Point } from './flight.ts'
import { shotStart, TANK_W } from './tank.ts'
import { topOfColumn, W } from './terrain.ts'
import { gravityFactor, WEAPONS, type WeaponId } from './weapons.ts'

/** Points of a path in a step of 1/60 s. */
const SIM_STEPS_PER_FRAME = 3
const MAX_ROLL = 240
/** A roller climbs no more than this in one go. */
const UPHILL = 3
/** So early it can still turn round. */
const TURNS_WITHIN = 4
const SPREADS = [-3.4, -1.7, 0, 1.7, 3.4]

export interface Projectile {
  /** Its whole way, and how far it is. */
  points: Point[]
  idx: number
  kind: 'fly' | 'roll'
  shooterKey: Key
  weapon: WeaponId
  radius: number
  onEnd: () => void
}

const RADII: Record<WeaponId, number> = { shell: 5, bigbomb: 7, cluster: 5, roller: 5 }

function pushProjectile(battle: Battle, shot: Omit<Projectile, 'idx' | 'kind'> & { kind?: 'roll' }) {
  battle.shots.push({ kind: 'fly', ...shot, idx: 0 })
}

/** The shot of a turn, from where its tank stands. */
export function fireVolley(
  battle: Battle,
  shooterKey: Key,
  weapon: WeaponId,
  angle: number,
  power: number,
  wind: number,
) {
  const { blastR, dmg, kind } = WEAPONS[weapon]
  const start = shotStart(battle.tanks[shooterKey], angle, power)
  const air = { wind, gravity: gravityFactor(weapon), ignored: shooterKey }
  const { points, hit } = computeFlight(battle, start, air)
  const shot = { shooterKey, weapon, radius: RADII[weapon] }

  if (kind === 'cluster') {
    const apex = points.reduce((best, { y }, n) => (y < points[best]!.y ? n : best), 0)
    // Fired so flat, or stopped so soon, that there is no arc: then it is a shell of its own kind.
    if (apex > 2 && apex < points.length - 3) {
      const speed = (points[apex]!.x - points[apex - 1]!.x) / 0.5
      const onEnd = () => spawnBomblets(battle, points[apex]!, speed, wind, shot)
      return pushProjectile(battle, { ...shot, radius: 4, points: points.slice(0, apex + 1), onEnd })
    }
  }
  const onEnd = () => {
    if (hit.type === 'miss') return
    if (kind === 'roller') startRoll(battle, hit, shot)
    else explode(battle, hit, blastR, dmg, shooterKey)
  }
  pushProjectile(battle, { ...shot, points, onEnd })
}

type Fired = Pick<Projectile, 'shooterKey' | 'weapon'>

function spawnBomblets(battle: Battle, apex: Point, speed: number, wind: number, fired: Fired) {
  const { blastR, dmg, bomblets = 0 } = WEAPONS[fired.weapon]
  battle.happens.split?.()
  for (let n = 0; n < bomblets; n++) {
    const spread = SPREADS[n % SPREADS.length]!
    const start = { ...apex, vx: 0.45 * speed + spread, vy: -2.4 + 0.2 * Math.abs(spread) }
    // Nobody is safe from them.
    const { points, hit } = computeFlight(battle, start, { wind })
    const onEnd = () => {
      if (hit.type !== 'miss') explode(battle, hit, blastR, dmg, fired.shooterKey)
    }
    pushProjectile(battle, { ...fired, radius: 3, points, onEnd })
  }
}

/** Downhill until it meets a rise, a tank or its end. */
function startRoll(battle: Battle, hit: Hit, fired: Fired) {
  const { terrain, tanks } = battle
  const { blastR, dmg } = WEAPONS[fired.weapon]
  let x = Math.trunc(hit.x)
  let direction = topOfColumn(terrain, x + 6) > topOfColumn(terrain, x - 6) ? 1 : -1
  let hasTurned = false
  const points = [{ x, y: topOfColumn(terrain, x) - 5 }]
  const meetsTank = () =>
    Object.values(tanks).some(tank => tank.hp > 0 && Math.abs(tank.x - x) < 0.5 * TANK_W)

  for (let travel = 0; travel < MAX_ROLL; ) {
    const next = x + 2 * direction
    if (next < 4 || next > W - 4) break
    const top = topOfColumn(terrain, next)
    if (topOfColumn(terrain, x) - top > UPHILL) {
      // Between two rises it lies still.
      if (travel >= TURNS_WITHIN || hasTurned) break
      direction = -direction
      hasTurned = true
      continue
    }
    x = next
    travel += 2
    points.push({ x, y: top - 5 })
    if (meetsTank()) break
  }
  const onEnd = () => explode(battle, points.at(-1)!, blastR, dmg, fired.shooterKey)
  pushProjectile(battle, { ...fired, kind: 'roll', radius: 5, points, onEnd })
}

/** All that flies goes on for a step, the newest first: so both pages of a duel see the same order of explosions. */
export function advanceShots(battle: Battle) {
  for (let sub = 0; sub < SIM_STEPS_PER_FRAME; sub++)
    for (const shot of battle.shots.toReversed()) {
      shot.idx++
      if (shot.idx < shot.points.length) continue
      battle.shots.splice(battle.shots.indexOf(shot), 1)
      try {
        shot.onEnd()
      } catch (error) {
        console.error('[arty] onEnd', error)
      }
    }
}
