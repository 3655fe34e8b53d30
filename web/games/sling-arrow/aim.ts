import { launchSpeed, makeArrow } from './arrows.ts'
import type { Field } from './field.ts'
import { endDrag, isHuman } from './players.ts'
import { getSling } from './sling.ts'

export const MAX_PULL = 200
/** A shorter pull is no shot. */
export const LOCK = 12
const REACH = { x: 70, y: 60 }

/** Whose sling a press there means, or −1. Slings can stand closer than a finger reaches: the nearest one counts. */
export function findHumanSling({ players }: Field, x: number, y: number): number {
  const armed = players.filter(player => isHuman(player) && player.ammoLeft > 0)
  const near = armed
    .filter(({ slingX, slingY }) => Math.abs(x - slingX) <= REACH.x && Math.abs(y - slingY) < REACH.y)
    .sort((a, b) => Math.abs(x - a.slingX) - Math.abs(x - b.slingX))[0]
  const meant = near ?? (armed.length === 1 ? armed[0] : undefined)
  // A second finger doesn't take the sling from the first.
  return meant && !meant.drag.active ? players.indexOf(meant) : -1
}

export function beginDrag({ players }: Field, n: number) {
  const player = players[n]!
  player.drag = { active: true, pullPos: getSling(player).peak, locked: false }
}

/** Points somewhere: never below the peak, at most the longest pull away. */
export function applyDrag(field: Field, n: number, x: number, y: number) {
  const player = field.players[n]!
  const { peak } = getSling(player)
  let [dx, dy] = [x - peak.x, Math.min(0, y - peak.y)]
  const far = Math.hypot(dx, dy)
  if (far > MAX_PULL) {
    dx *= MAX_PULL / far
    dy *= MAX_PULL / far
  }
  const share = Math.min(far, MAX_PULL) / MAX_PULL
  const wasLocked = player.drag.locked
  player.drag = { active: true, pullPos: { x: peak.x + dx, y: peak.y + dy }, locked: far > LOCK }
  if (n) return
  if (player.drag.locked && !wasLocked) field.happens.locked(share)
  field.happens.aimed(dx / MAX_PULL, dy / MAX_PULL)
}

/** Ends an aim without a shot. */
export function dropAim(field: Field, n: number) {
  const player = field.players[n]
  if (!player) return
  if (player.drag.active && !n) field.happens.aimed(0, 0)
  endDrag(player)
}

/** Lets go: shoots when the pull was long enough. */
export function releasePlayer(field: Field, n: number) {
  const player = field.players[n]
  if (!player) return
  const { active, pullPos } = player.drag
  const { peak } = getSling(player)
  if (!active || !pullPos || Math.hypot(pullPos.x - peak.x, pullPos.y - peak.y) <= LOCK)
    return dropAim(field, n)
  fireProjectile(field, n, pullPos.x, pullPos.y)
  endDrag(player)
}

/** Shoots from the sling's peak towards a point. */
export function fireProjectile(field: Field, n: number, x: number, y: number) {
  const player = field.players[n]!
  const { peak } = getSling(player)
  const pull = Math.hypot(x - peak.x, y - peak.y)
  if (pull < 8) return
  const [angle, speed] = [Math.atan2(y - peak.y, x - peak.x), launchSpeed(pull)]
  field.projectiles.push(makeArrow(peak, angle, speed, n))
  player.ammoLeft--
  field.happens.fired(n, pull, angle, speed)
}
