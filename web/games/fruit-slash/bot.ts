import { beginSwipe, moveBlade, segCircleDist } from './cuts.ts'
import type { Flyer, Run } from './run.ts'

/** Pixels a second of its blade, for each of the window's height. */
const PACE = 2.6
/** Seconds between two swipes. */
const REST = 0.28
/** Pixels that a swipe goes beyond the fruit, on both sides. */
const OVER = 46

interface Stroke {
  from: { x: number; y: number }
  to: { x: number; y: number }
  /** Share of the way that is done. */
  at: number
}

const isRipe = ({ height }: Run, { type, y, vy }: Flyer) => !!type && y < 0.86 * height && vy > -0.62 * height
const isClear = (run: Run, { from, to }: Stroke) =>
  run.fruits.every(({ isBomb, x, y, r }) => !isBomb || segCircleDist(from, to, x, y) > 2.4 * r)

/** A stroke through the middle of one fruit, or of two. */
function strokeThrough(a: Flyer, b: Flyer | undefined): Stroke {
  const way = b ? Math.atan2(b.y - a.y, b.x - a.x) : a.vx > 0 ? -0.5 : Math.PI + 0.5
  const [dx, dy] = [OVER * Math.cos(way), OVER * Math.sin(way)]
  const end = b ?? a
  return { from: { x: a.x - dx, y: a.y - dy }, to: { x: end.x + dx, y: end.y + dy }, at: 0 }
}

/** Somebody who plays well enough to watch: takes two fruit with one swipe where it can, and spares the bombs. */
export function slicer(run: Run) {
  let stroke: Stroke | undefined
  let rest = 0

  function choose(): Stroke | undefined {
    const ripe = run.fruits.filter(flyer => isRipe(run, flyer)).sort((a, b) => a.x - b.x)
    // Who is alone can wait for another one while it still rises.
    if (ripe.length < 2 && !(ripe[0] && ripe[0].vy > 0)) return
    const pairs = ripe.flatMap(a => ripe.filter(b => b.x > a.x).map(b => strokeThrough(a, b)))
    const singles = ripe.filter(({ vy }) => vy > 0).map(a => strokeThrough(a, undefined))
    return [...pairs.reverse(), ...singles].find(stroke => isClear(run, stroke))
  }

  /** `now` is the clock of the blade, in milliseconds. */
  return (dt: number, now: number) => {
    rest -= dt
    if (!stroke) {
      if (rest > 0) return
      stroke = choose()
      if (stroke) beginSwipe(run, { ...stroke.from, t: now })
      return
    }
    const { from, to } = stroke
    const far = Math.hypot(to.x - from.x, to.y - from.y)
    stroke.at = Math.min(1, stroke.at + (PACE * run.height * dt) / far)
    const { at } = stroke
    moveBlade(run, { x: from.x + at * (to.x - from.x), y: from.y + at * (to.y - from.y), t: now })
    if (at < 1) return
    stroke = undefined
    rest = REST
  }
}
