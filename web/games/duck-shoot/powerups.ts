import { between, type Hunt } from './hunt.ts'
import { addPopup } from './marks.ts'
import {
  POWERUP_FALL_SPEED,
  POWERUP_LIFETIME,
  POWERUP_SIZE,
  POWERUP_TYPES,
  type PowerupType,
} from './tables.ts'

export interface Powerup {
  type: PowerupType
  x: number
  y: number
  vy: number
  t: number
  life: number
  size: number
  /** Of its pulse. */
  phase: number
}

const KINDS = Object.keys(POWERUP_TYPES) as PowerupType[]
/** A tap takes it within so many times its size. */
const REACH = 2.2

export function spawnPowerup(hunt: Hunt, x: number, y: number) {
  hunt.powerups.push({
    type: KINDS[Math.floor(KINDS.length * hunt.random())]!,
    x,
    y,
    vy: POWERUP_FALL_SPEED,
    t: 0,
    life: POWERUP_LIFETIME,
    size: POWERUP_SIZE,
    phase: between(hunt, 0, 2 * Math.PI),
  })
}

/** Takes the place of what was left of the same kind. */
function activatePowerup(hunt: Hunt, type: PowerupType) {
  const { scatter, slowmo, frenzy } = POWERUP_TYPES
  if (type === 'scatter') hunt.scatterShots = scatter.shots
  if (type === 'slowmo') hunt.slowmoT = slowmo.duration
  if (type === 'frenzy') hunt.frenzyT = frenzy.duration
}

/** Picks up the newest one near the point; tells whether there was any. */
export function collectPowerup(hunt: Hunt, x: number, y: number): boolean {
  const at = hunt.powerups.findLastIndex(orb => Math.hypot(orb.x - x, orb.y - y) < REACH * orb.size)
  const [orb] = at < 0 ? [] : hunt.powerups.splice(at, 1)
  if (!orb) return false
  activatePowerup(hunt, orb.type)
  hunt.happens.heard?.('powerup')
  const { label, color } = POWERUP_TYPES[orb.type]
  addPopup(hunt, orb.x, orb.y, label, color)
  return true
}
