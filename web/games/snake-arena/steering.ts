import type { Point } from '../kit/effects.ts'
import type { Input } from './arena.ts'

/** Pixels around the middle of the screen in which a finger says nothing. */
const STILL = 18
const TURNS: Record<string, number> = { ArrowLeft: -1, a: -1, ArrowRight: 1, d: 1 }
const BOOSTS = [' ', 'Shift']

/**
 * Fingers, mouse and keys as one wish. The first finger steers, further ones boost; the screen's middle is where the
 * own head is.
 */
export function steering(input: Input, middle: () => Point) {
  let steers: number | undefined
  const boosters = new Set<number>()
  let held = false
  let button = false
  const boost = () => {
    input.boost = held || button || boosters.size > 0
  }
  function hold(on: boolean) {
    held = on
    boost()
  }
  function aim({ x, y }: Point) {
    const from = middle()
    if (Math.hypot(x - from.x, y - from.y) > STILL) input.angle = Math.atan2(y - from.y, x - from.x)
  }
  const isKey = (key: string) => key in TURNS || BOOSTS.includes(key)
  const plain = (key: string) => (key.length === 1 ? key.toLowerCase() : key)

  return {
    aim,
    /** A finger touches the arena. */
    touch(finger: number, at: Point) {
      if (steers === undefined) {
        steers = finger
        aim(at)
      } else boosters.add(finger)
      boost()
    },
    drag(finger: number, at: Point) {
      if (finger === steers) aim(at)
    },
    /** The heading stays. */
    lift(finger: number) {
      if (finger === steers) steers = undefined
      boosters.delete(finger)
      boost()
    },
    /** By key or mouse: they share one wish. */
    hold,
    press(on: boolean) {
      button = on
      boost()
    },
    /** Tells whether the key plays. */
    key(name: string, down: boolean): boolean {
      const key = plain(name)
      if (!isKey(key)) return false
      if (key in TURNS) input.turn = down ? TURNS[key]! : 0
      else hold(down)
      return true
    },
    /** The window has lost keys and fingers that were held. */
    release() {
      steers = undefined
      boosters.clear()
      held = false
      button = false
      input.turn = 0
      boost()
    },
  }
}
