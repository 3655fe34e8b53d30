import { type Direction, DOWN, LEFT, RIGHT, UP } from './move.ts'

/** Page pixels from which a movement counts. */
const SWIPE_PX = 24

/** The direction of a finger that has moved so far; none while it is not far enough. */
export function swipeOf(dx: number, dy: number): Direction | undefined {
  const [wide, high] = [Math.abs(dx), Math.abs(dy)]
  if (Math.max(wide, high) < SWIPE_PX) return
  if (wide > high) return dx < 0 ? LEFT : RIGHT
  return dy < 0 ? UP : DOWN
}
