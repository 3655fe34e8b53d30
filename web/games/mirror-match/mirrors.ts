/*
 * Draws scores as round mirrors in a centred row. Scores are clamped first, sizes and places
 * follow from them, and each mirror gets its glow and lamps. What comes back is the middle and
 * inner size of each glass, and the place for a figure below it.
 */
import type { DrawScores } from '#core/globals/games.ts'
import { clamp } from '../kit/numbers.ts'
import { glow } from '../kit/paint.ts'
import { drawMirrorFrame } from './bulbs.ts'

/** A score is a mirror with as many lamps lit. Who has more of them has the larger one. */
export const drawMirrors: DrawScores = (surface, width, height, given) => {
  const scores = given.map(score => clamp(score, 0, 100))
  const most = Math.max(...scores)
  // Two scores on 400 by 600: min(372, 368 / 1.95, 300) is about 189, the other side 147; with the
  // gap of 16 they take 352.
  const largest = Math.min(0.62 * height, (0.92 * width) / (scores.length > 1 ? 1.95 : 1.2), 300)
  const figure = 0.26 * largest
  // In a tie each mirror has the full size.
  const sides = scores.map(score => (score === most ? 1 : 0.78) * largest)
  const across = sides.reduce((sum, side) => sum + side, 0) + 16 * (scores.length - 1)
  let left = (width - across) / 2
  return scores.map((score, n) => {
    const side = sides[n]!
    const [x, y] = [left + side / 2, (height - figure) / 2]
    left += side + 16
    const band = 0.115 * side
    surface.save()
    surface.globalCompositeOperation = 'lighter'
    glow(surface, x, y, 0.9 * side, '#ffc869', 0.1 + (0.5 * score) / 100)
    surface.restore()
    const frame = { x: x - side / 2, y: y - side / 2, width: side, height: side, corner: side / 2, band }
    drawMirrorFrame(surface, frame, score / 100)
    return {
      x,
      y,
      size: side - 2 * band,
      figure: { x, y: y + side / 2 + 0.62 * figure, size: figure },
    }
  })
}
