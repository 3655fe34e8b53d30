import { clamp } from '../kit/numbers.ts'
import type { Gate, Place, Rect } from './course.ts'

export const BALL_R = 8
/** What a ball keeps of its speed at a wall. */
export const WALL_REST = 0.8

export interface Ball extends Place {
  /** Units in a step. */
  vx: number
  vy: number
}

export const speedOf = ({ vx, vy }: Ball) => Math.hypot(vx, vy)

/** Where the gate stands after so many milliseconds of the hole. */
export function gateRect({ x, y, w, h, axis, amp, period }: Gate, tHoleMs: number): Rect {
  const away = Math.sin((2 * Math.PI * (tHoleMs / 1000)) / period) * amp
  return axis === 'x' ? { x: x + away, y, w, h } : { x, y: y + away, w, h }
}

const isInside = ({ x, y, w, h }: Rect, at: Place) => at.x >= x && at.x <= x + w && at.y >= y && at.y <= y + h

/** The first of the zones that the ball's middle is in. */
export const zoneAt = <Zone extends Rect>(zones: readonly Zone[] | undefined, ball: Place) =>
  zones?.find(zone => isInside(zone, ball))

const nearest = ({ x, y, w, h }: Rect, to: Place): Place => ({
  x: clamp(to.x, x, x + w),
  y: clamp(to.y, y, y + h),
})

export function circleRectCollide(ball: Place, rect: Rect, r = BALL_R): boolean {
  const { x, y } = nearest(rect, ball)
  return (ball.x - x) ** 2 + (ball.y - y) ** 2 < r ** 2
}

/** The nearest way out for what is inside a rectangle. */
export function wayOut({ x, y, w, h }: Rect, at: Place) {
  const ways = [
    { far: at.x - x, nx: -1, ny: 0 },
    { far: x + w - at.x, nx: 1, ny: 0 },
    { far: at.y - y, nx: 0, ny: -1 },
    { far: y + h - at.y, nx: 0, ny: 1 },
  ]
  return ways.reduce((best, way) => (way.far < best.far ? way : best))
}

/** Puts the ball back beside the wall and throws it off. One that is on its way out already keeps its speed. */
export function resolveCircleRect(ball: Ball, rect: Rect) {
  let { x, y } = nearest(rect, ball)
  const far = Math.hypot(ball.x - x, ball.y - y)
  let [nx, ny] = [(ball.x - x) / far, (ball.y - y) / far]
  // A gate has run over it.
  if (!far) {
    const out = wayOut(rect, ball)
    ;[nx, ny] = [out.nx, out.ny]
    x += nx * out.far
    y += ny * out.far
  }
  ball.x = x + nx * BALL_R
  ball.y = y + ny * BALL_R
  const across = ball.vx * nx + ball.vy * ny
  if (across >= 0) return
  ball.vx = (ball.vx - 2 * across * nx) * WALL_REST
  ball.vy = (ball.vy - 2 * across * ny) * WALL_REST
}

/** A gate has closed on the ball, against a wall: it slips out at the nearer side of both. */
export function slipOut(ball: Ball, { x, y, w, h }: Rect, axis: Gate['axis']) {
  const [side, speed, from, to] =
    axis === 'x' ? (['y', 'vy', y, y + h] as const) : (['x', 'vx', x, x + w] as const)
  const back = ball[side] < (from + to) / 2
  ball[side] = back ? from - BALL_R : to + BALL_R
  ball[speed] = (back ? -1 : 1) * Math.max(1, Math.abs(ball[speed]))
}
