import type { Action } from './actions.ts'

const STEP = 24
const AXIS = 18

/** One finger's place in page pixels and the time in milliseconds. */
export interface Touch {
  x: number
  y: number
  at: number
}

/** Reads what fingers do on the board: drags step by step, taps, swipes and flicks when a finger lifts. */
export function gestures(act: (action: Action) => void) {
  let start: Touch = { x: 0, y: 0, at: 0 }
  let last = start
  let axis: 'x' | 'y' | undefined
  let twoFingers = false

  return {
    /** `touch` is the first finger's. */
    start(touch: Touch, fingers: number) {
      start = last = touch
      axis = undefined
      twoFingers = fingers > 1
    },
    move(touch: Touch) {
      if (twoFingers) return
      const [dx, dy] = [Math.abs(touch.x - start.x), Math.abs(touch.y - start.y)]
      if (!axis && Math.max(dx, dy) > AXIS && dx !== dy) axis = dx > dy ? 'x' : 'y'
      if (axis === 'x' && Math.abs(touch.x - last.x) >= STEP) act(touch.x < last.x ? 'left' : 'right')
      else if (axis === 'y' && touch.y - last.y >= STEP) act('down')
      else return
      last = touch
    },
    end(touch: Touch) {
      const [dx, dy, ms] = [touch.x - start.x, touch.y - start.y, touch.at - start.at]
      const within = (reach: number, time: number) =>
        Math.abs(dx) < reach && Math.abs(dy) < reach && ms < time
      if (twoFingers) {
        if (within(16, 300)) act('turnBack')
      } else if (within(12, 220)) act('turn')
      else if (dy < -40 && -dy > Math.abs(dx)) act('hold')
      else if (axis === 'y' && dy > 60 && ms < 250) act('drop')
    },
  }
}
