import type { DrawScores } from '#core/globals/games.ts'
import { clamp } from '../kit/numbers.ts'
import { glow, gradient, type Surface } from '../kit/paint.ts'
import { drawRock } from './art/arrow.ts'

/** Arrows that close the circle. */
const FULL = 31

/** Alone, each further arrow is worth more points than the last. */
const arrowsFor = (score: number) => clamp(Math.round(4 * Math.log2(1 + Math.max(0, score) / 150)), 1, FULL)

function drawPlate(surface: Surface, x: number, y: number, wide: number, high: number) {
  surface.fillStyle = '#4f2410'
  surface.beginPath()
  surface.roundRect(x - wide / 2 - 3, y - high / 2 - 3, wide + 6, high + 6, 9)
  surface.fill()
  surface.fillStyle = gradient(
    surface,
    [0, y - high / 2, 0, y + high / 2],
    [0, '#ffe6b0'],
    [0.2, '#f9cd7c'],
    [1, '#d99545'],
  )
  surface.beginPath()
  surface.roundRect(x - wide / 2, y - high / 2, wide, high, 7)
  surface.fill()
}

/** The score is a fan of arrows behind the one who shot them: the more points, the fuller the circle of feathers. */
export const drawFan: DrawScores = (surface, width, height, scores) => {
  const isDuel = scores.length > 1
  const most = Math.max(1, ...scores)
  const r = Math.min(height * 0.4, width * (isDuel ? 0.245 : 0.42), 210)
  return scores.map((score, n) => {
    const size = score === most || !isDuel ? 1 : 0.82
    const x = width / 2 + (isDuel ? (n ? 0.245 : -0.245) * Math.min(width, 4 * r) : 0)
    const y = height * 0.46 + (isDuel ? (n ? 0.06 : -0.04) * height : 0)
    const count = isDuel ? clamp(Math.round((FULL * score) / most), 1, FULL) : arrowsFor(score)
    const far = size * r
    glow(surface, x, y, 1.5 * far, '#ffc933', 0.55)
    // From the middle of the top to both sides; the uppermost lies on top.
    for (let k = count - 1; k >= 0; k--) {
      const turn = Math.ceil(k / 2) * (k % 2 ? 1 : -1) * ((2 * Math.PI) / FULL)
      surface.save()
      surface.translate(x, y)
      surface.rotate(turn)
      // The feathers are outside.
      drawRock(surface, 0, -0.56 * far, 0.098 * far, Math.PI / 2)
      surface.restore()
    }
    const figure = 0.26 * far
    const plateY = y + 0.62 * far
    const wide = figure * (0.62 * String(Math.round(score)).length + 0.9)
    drawPlate(surface, x, plateY, wide, 1.35 * figure)
    return {
      x,
      y,
      size: 0.86 * far,
      figure: { x, y: plateY, size: figure, colour: '#4f2410' },
    }
  })
}
