import type { Point } from '../kit/effects.ts'
import { clamp, ease } from '../kit/numbers.ts'
import { type Arena, distance, middle } from './arena.ts'
import type { Snake } from './snake.ts'

export interface Camera extends Point {
  /** Page pixels of a world unit. */
  zoom: number
}
export const startCamera = (at: Point = middle, zoom = 1.3): Camera => ({ ...at, zoom })

const longest = (snakes: Snake[]) => snakes.reduce((best, each) => (each.length > best.length ? each : best))

function focusOf({ phase, mode, snakes, host }: Arena): Snake | null | undefined {
  const alive = snakes.filter(snake => snake.alive)
  if (phase === 'lobby') return alive[0]
  return mode === 'survival' && !host?.alive && alive.length ? longest(alive) : host
}

/**
 * Follows the player, and sees farther as their snake grows; who is out follows the longest one. `side`: the smaller one
 * of the window, in page pixels.
 */
export function stepCamera(cam: Camera, arena: Arena, side: number, dt: number) {
  const focus = focusOf(arena)
  if (focus) {
    // The farther, the faster: a new focus is caught up with at once.
    const share = dt * (4 + distance(cam, focus.head) / 120)
    cam.x = ease(cam.x, focus.head.x, share)
    cam.y = ease(cam.y, focus.head.y, share)
  }
  const base = side < 480 ? 1 : 1.15
  const { host, phase } = arena
  const wide = clamp(1 - ((host?.length ?? 0) - 10) / 520, 0.72, 1)
  const fast = host?.alive && host.boosting ? 0.94 : 1
  cam.zoom = ease(cam.zoom, base * (phase === 'lobby' ? 0.9 : wide * fast), 3 * dt)
}
