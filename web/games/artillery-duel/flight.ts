import type { Battle, Key } from './battle.ts'
import { hitsTank } from './tank.ts'
import { isTerrain, W } from './terrain.ts'

const GRAVITY = 0.22
const STEP_DT = 0.5
/** Of each unit of wind. */
const WIND_ACCEL = 0.012
const MAX_STEPS = 2600

export interface Point {
  x: number
  y: number
}
export interface Start extends Point {
  vx: number
  vy: number
}
export interface Hit extends Point {
  type: 'terrain' | 'tank' | 'miss'
  victim?: Key
}
export interface Air {
  wind: number
  /** How much faster than others it falls. */
  gravity?: number
  /** Whose tank it can't strike. */
  ignored?: Key
}

/** The whole way of something that was fired, against ground and tanks as they are now. */
export function computeFlight(battle: Battle, start: Start, { wind, gravity = 1, ignored }: Air) {
  const { terrain, tanks } = battle
  const points: Point[] = []
  let { x, y, vx, vy } = start
  const down = GRAVITY * gravity * STEP_DT
  const aside = wind * WIND_ACCEL * STEP_DT
  const strikes = (key: Key) => key !== ignored && tanks[key].hp > 0 && hitsTank(x, y, tanks[key])
  const end = (type: Hit['type'], victim?: Key) => ({ points, hit: { type, x, y, victim } as Hit })

  for (let step = 0; step < MAX_STEPS; step++) {
    vy += down
    vx += aside
    x += vx * STEP_DT
    y += vy * STEP_DT
    points.push({ x, y })
    if (x < -60 || x > W + 60 || y > 660 || y < -600) return end('miss')
    if (isTerrain(terrain, x, y)) return end('terrain')
    if (strikes('host')) return end('tank', 'host')
    if (strikes('rival')) return end('tank', 'rival')
  }
  return end('miss')
}
