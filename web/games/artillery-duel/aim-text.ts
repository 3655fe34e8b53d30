import { type Battle, seenAngle } from './battle.ts'
import { MAX_POWER, MIN_POWER } from './tank.ts'

/** Angle and power of the player's next shot. */
export function aimText(battle: Battle) {
  const { angle, power } = battle.tanks.host
  const degrees = Math.round((seenAngle(battle, angle) * 180) / Math.PI)
  const share = Math.round((100 * (power - MIN_POWER)) / (MAX_POWER - MIN_POWER))
  return `${degrees}°  ·  ${share}%`
}
