import type { Point } from '../kit/effects.ts'
import type { Field } from './field.ts'
import { boom } from './sparks.ts'
import type { Target } from './targets.ts'

/** Pixels a step, each step. */
export const GRAVITY = 0.26
export const ARROW_R = 13
const TOP_SPEED = 66
const TRAIL = 14
const GHOST_TRAIL = 10
const MOST_GHOSTS = 8

export interface Arrow extends Point {
  vx: number
  vy: number
  /** The last places, oldest first. */
  trail: Point[]
  /** The way it points. */
  spin: number
  alive: boolean
  /** Index of who shot it. */
  pi: number
}

/** Pixels a step for a pull of so many pixels. */
export const launchSpeed = (pull: number) => Math.min(0.39 * pull, TOP_SPEED)

export const makeArrow = ({ x, y }: Point, angle: number, speed: number, pi: number): Arrow => ({
  x,
  y,
  vx: speed * Math.cos(angle),
  vy: speed * Math.sin(angle),
  trail: [],
  spin: angle,
  alive: true,
  pi,
})

function fly(arrow: Arrow, trail: number) {
  arrow.trail.push({ x: arrow.x, y: arrow.y })
  if (arrow.trail.length > trail) arrow.trail.shift()
  arrow.x += arrow.vx
  arrow.y += arrow.vy
  arrow.vy += GRAVITY
  arrow.spin = Math.atan2(arrow.vy, arrow.vx)
}

/** Distance of a point from the way between two others. */
function distanceToWay({ x, y }: Point, from: Point, to: Point) {
  const [dx, dy] = [to.x - from.x, to.y - from.y]
  const share = ((x - from.x) * dx + (y - from.y) * dy) / (dx * dx + dy * dy || 1)
  const at = Math.min(1, Math.max(0, share))
  return Math.hypot(x - from.x - at * dx, y - from.y - at * dy)
}

/**
 * The target that the arrow met in its last step. At full speed a step is longer than a small bird, which would slip
 * between two places of the arrow: its way counts, not its place.
 */
const struck = (arrow: Arrow, targets: Target[]) =>
  targets.find(
    target => target.alive && distanceToWay(target, arrow.trail.at(-1)!, arrow) < ARROW_R + target.r,
  )

/** It may leave through the top and fall back. */
const isGone = ({ x, y }: Point, { width, height }: Field) => y > height + 30 || x < -80 || x > width + 80

export function moveArrows(field: Field, hit: (arrow: Arrow, target: Target) => void) {
  for (const arrow of field.projectiles) {
    fly(arrow, TRAIL)
    const target = struck(arrow, field.targets)
    if (target) {
      arrow.alive = target.alive = false
      boom(field, target)
      hit(arrow, target)
    } else if (isGone(arrow, field)) arrow.alive = false
  }
  field.projectiles = field.projectiles.filter(({ alive }) => alive)
}

/** What the opponent shot flies here for the eye only: it bursts on a target and leaves it alone. */
export function moveGhosts(field: Field) {
  for (const ghost of field.ghostArrows) {
    fly(ghost, GHOST_TRAIL)
    const met = struck(ghost, field.targets)
    if (met) boom(field, ghost)
    if (met || isGone(ghost, field)) ghost.alive = false
  }
  field.ghostArrows = field.ghostArrows.filter(({ alive }) => alive)
}

export function addGhost(field: Field, from: Point, angle: number, share: number, pi: number) {
  if (field.ghostArrows.length < MOST_GHOSTS)
    field.ghostArrows.push(makeArrow(from, angle, share * TOP_SPEED, pi))
}
export const speedShare = (speed: number) => speed / TOP_SPEED

/** The first 55 places of a shot, as far as they lie above the ground and between the sides. */
export function flightGuide(from: Point, pull: Point, width: number, ground: number): Point[] {
  const length = Math.hypot(pull.x, pull.y)
  const speed = launchSpeed(length)
  const arrow = makeArrow(from, Math.atan2(pull.y, pull.x), speed, 0)
  const places: Point[] = []
  for (let n = 0; n < 55; n++) {
    fly(arrow, 1)
    if (arrow.y > ground || arrow.x < 0 || arrow.x > width) break
    places.push({ x: arrow.x, y: arrow.y })
  }
  return places
}
