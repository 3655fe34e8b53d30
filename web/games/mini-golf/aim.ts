import { clamp } from '../kit/numbers.ts'
import { mix } from '../kit/paint.ts'
import { MAX_POWER } from './ball.ts'
import { H, type Hole, type Place, W } from './course.ts'
import { BALL_R, gateRect, wayOut } from './walls.ts'

/** Course units that a finger pulls for one unit of power. */
export const PULL = 8
const STRIDE = 4
/** A line at a wall that a ball touches already. */
const HAIR = 1e-6

/** Green for a tap, amber, magenta for all one has. */
export function powerColor(power: number): string {
  const t = power / MAX_POWER
  return t < 0.5 ? mix('#34d399', '#f59e0b', 2 * t) : mix('#f59e0b', '#ec1380', 2 * t - 1)
}

/** The way that a putt would begin with, to its second wall: it knows of walls only, not of what slows or turns it. */
export function castGuide(hole: Hole, from: Place, angle: number, power: number, tHoleMs: number): Place[] {
  const grow = 2 * BALL_R - 2 * HAIR
  const walls = [...(hole.walls ?? []), ...(hole.gate ? [gateRect(hole.gate, tHoleMs)] : [])].map(wall => ({
    x: wall.x - BALL_R + HAIR,
    y: wall.y - BALL_R + HAIR,
    w: wall.w + grow,
    h: wall.h + grow,
  }))
  const path: Place[] = [{ x: from.x, y: from.y }]
  let { x, y } = from
  let [dx, dy] = [Math.cos(angle), Math.sin(angle)]
  for (let left = 40 + (power / MAX_POWER) * 240; left > 0 && path.length < 3; left -= STRIDE) {
    x += dx * Math.min(STRIDE, left)
    y += dy * Math.min(STRIDE, left)
    let turned = false
    const [edgeX, edgeY] = [clamp(x, BALL_R, W - BALL_R), clamp(y, BALL_R, H - BALL_R)]
    if (edgeX !== x || edgeY !== y) {
      if (edgeX !== x) dx = -dx
      if (edgeY !== y) dy = -dy
      ;[x, y] = [edgeX, edgeY]
      turned = true
    } else {
      const wall = walls.find(
        ({ x: left, y: top, w, h }) => x > left && x < left + w && y > top && y < top + h,
      )
      const way = wall && wayOut(wall, { x, y })
      // Who comes out of it isn't turned back in.
      if (way && dx * way.nx + dy * way.ny < 0) {
        if (way.nx) dx = -dx
        else dy = -dy
        turned = true
      }
    }
    if (turned) path.push({ x, y })
  }
  if (path.length < 3) path.push({ x, y })
  return path
}
