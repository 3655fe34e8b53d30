import { clamp } from '../kit/numbers.ts'
import type { Input } from './race.ts'

/** Full lock lies so far from the middle of the screen, as a share of its width. */
const LOCK = 0.22
const TURNS: Record<string, number> = { ArrowLeft: -1, a: -1, ArrowRight: 1, d: 1 }
const BOOSTS = [' ', 'Shift']

/** Fingers, mouse and keys as one wish. The first finger steers, every further one boosts. */
export function steering(input: Input, width: () => number) {
  let analog = 0
  let steers: number | undefined
  const boosters = new Set<number>()
  const [keys, held] = [new Set<string>(), new Set<string>()]

  function wish() {
    // Who rolls from one key to the other holds both for a moment: the later one counts.
    const turn = TURNS[[...keys].at(-1) ?? '']
    input.steer = turn ?? analog
    input.nitro = held.size > 0 || boosters.size > 0
  }
  function setSteerFromX(x: number) {
    analog = clamp((x - width() / 2) / (LOCK * width()), -1, 1)
    wish()
  }
  const plain = (key: string) => (key.length === 1 ? key.toLowerCase() : key)

  return {
    setSteerFromX,
    /** A finger touches the road. */
    touch(finger: number, x: number) {
      if (steers === undefined) {
        steers = finger
        setSteerFromX(x)
      } else boosters.add(finger)
      wish()
    },
    drag(finger: number, x: number) {
      if (finger === steers) setSteerFromX(x)
    },
    lift(finger: number) {
      boosters.delete(finger)
      if (finger === steers) {
        steers = undefined
        analog = 0
      }
      wish()
    },
    /** Nitro, by whatever can hold it. */
    hold(by: string, on: boolean) {
      if (on) held.add(by)
      else held.delete(by)
      wish()
    },
    /** Tells whether the key plays. */
    key(name: string, down: boolean): boolean {
      const key = plain(name)
      if (BOOSTS.includes(key)) this.hold(key, down)
      else if (!(key in TURNS)) return false
      else if (!down) keys.delete(key)
      else if (!keys.has(key)) {
        keys.add(key)
        // The mouse rests somewhere: it must not steer between two keys.
        analog = 0
      }
      wish()
      return true
    },
    /** The window has lost keys and fingers that were held. */
    release() {
      steers = undefined
      analog = 0
      for (const all of [boosters, keys, held]) all.clear()
      wish()
    },
  }
}
