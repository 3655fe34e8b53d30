/*
 * Draws the scores of a result as places on a road, each with a glow and a trail of light back to
 * the horizon. `drawTrails` first turns every score into a position and a size, then paints from
 * far to near, and returns where the numbers and figures belong. The trails start where the road
 * of the page behind the canvas ends.
 */
import type { DrawScores } from '#core/globals/games.ts'
import { clamp } from '../kit/numbers.ts'
import { fade, glow, mix, type Surface } from '../kit/paint.ts'
import { ROAD_END } from './world.ts'

const OWN = '#ff2e63'
const THEIRS = '#22d3ee'

interface Point {
  x: number
  y: number
}

/** The tail lights of somebody who has come from the horizon, as a long exposure shows them. */
function drawTrail(surface: Surface, from: Point, to: Point, half: number, colour: string) {
  // The curve's control point: hardly sideways but well down, so the trail first falls and then
  // swings out.
  const bend = { x: from.x + (to.x - from.x) * 0.1, y: from.y + (to.y - from.y) * 0.62 }
  const at = (t: number, axis: 'x' | 'y') =>
    (1 - t) ** 2 * from[axis] + 2 * t * (1 - t) * bend[axis] + t ** 2 * to[axis]
  const ribbon = (offset: number, wide: number, style: string) => {
    surface.fillStyle = style
    surface.beginPath()
    // Down one side and back up the other, so that the outline closes without crossing itself.
    const edge = (side: number) => {
      for (let n = 0; n <= 40; n++) {
        const t = (side > 0 ? n : 40 - n) / 40
        // Width grows faster than the way: halfway along it is only about 0.31 of `half`.
        const near = t ** 1.7 * half
        // The 0.3 keeps even the far end from thinning to nothing.
        surface.lineTo(at(t, 'x') + offset * near + side * (wide * near + 0.3), at(t, 'y'))
      }
    }
    edge(1)
    edge(-1)
    surface.fill()
  }
  surface.save()
  surface.globalCompositeOperation = 'lighter'
  ribbon(0, 1.1, fade(colour, 0.12))
  for (const side of [-0.72, 0.72]) {
    ribbon(side, 0.3, fade(colour, 0.3))
    ribbon(side, 0.17, fade(colour, 0.8))
    ribbon(side, 0.06, mix(colour, '#ffffff', 0.75))
  }
  for (const side of [-0.5, 0, 0.5]) ribbon(side, 0.012, fade('#ffd9a0', 0.5))
  surface.restore()
}

/** The farther somebody has come, the nearer to us: their lights reach back to the horizon. */
export const drawTrails: DrawScores = (surface, width, height, scores) => {
  // At least 1, so that scores of 0 don't divide by zero.
  const best = Math.max(1, ...scores)
  const isDuel = scores.length > 1
  const unit = Math.min(width / 390, height / (isDuel ? 430 : 250), 1.5)
  // The road of the place behind it.
  const box = surface.canvas.getBoundingClientRect()
  // Window places become places on the canvas: in a window 800 high, with the canvas 200 from its
  // top, y is 240 - 200 + 3 = 43.
  const start = {
    x: clamp(innerWidth / 2 - box.x, 0, width),
    y: clamp(ROAD_END * innerHeight - box.y + 3, 0, 0.4 * height),
  }
  const places = scores.map((score, n) => {
    const share = clamp(score / best, 0, 1)
    // In a duel the leader gets 136 units, and somebody with half the points 97.
    const size = unit * (isDuel ? 84 + 52 * share ** 2 : 128)
    const figure = (isDuel ? 0.36 : 0) * size
    const side = isDuel ? (n ? 1 : -1) : 0
    // Leaves room below the number for the figure, which hangs under it.
    const low = height - 0.5 * size - 1.5 * figure - (isDuel ? 6 : 26)
    const high = 0.5 * size + 0.2 * height
    return {
      x: width / 2 + side * unit * 92,
      y: high + (low - high) * share ** 1.5,
      size,
      colour: n ? THEIRS : OWN,
      figure: figure ? figure : undefined,
    }
  })
  // Who is behind is farther away.
  for (const { x, y, size, colour } of [...places].sort((a, b) => a.y - b.y)) {
    drawTrail(surface, start, { x, y }, 0.42 * size, colour)
    glow(surface, x, y, 1.1 * size, colour, 0.5)
  }
  // In the order of `scores`, since only a copy was sorted.
  return places.map(({ x, y, size, figure }) => ({
    x,
    y,
    size,
    figure: figure ? { x, y: y + 0.5 * size + 0.75 * figure, size: figure } : undefined,
  }))
}
