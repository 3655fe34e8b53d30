/*
 * Paints what the game needs on a canvas: one push button, a wall of them as scenery, and the
 * piles that stand for scores. The wall and the piles pick their fills by index from the shared
 * palette and wrap round at its end, while drawButton takes the colour from its caller. Nothing is
 * kept between calls, so sizes follow from the width and height handed in.
 */
import type { DrawScores } from '#core/globals/games.ts'
import { clamp } from '../kit/numbers.ts'
import { glow, gradient, mix, type Surface } from '../kit/paint.ts'
import { COLORS } from './colours.ts'

const fillOf = (n: number) => COLORS[n % COLORS.length]!.fill

/** A round push button seen from above; `down` from 0 to 1. */
export function drawButton(surface: Surface, x: number, y: number, radius: number, colour: string, down = 0) {
  const disc = (at: number, size: number, fill: string | CanvasGradient) => {
    surface.fillStyle = fill
    surface.beginPath()
    surface.arc(x, at, size, 0, 2 * Math.PI)
    surface.fill()
  }
  // Up, the cap stands 0.24 of the radius above its seat; at 1 it lies on it. With a radius of 50
  // that is 12 down to 0.
  const lift = 0.24 * radius * (1 - down)
  disc(y + 0.12 * radius, radius * 1.14, '#031716')
  disc(y, 0.92 * radius, mix(colour, '#04201f', 0.5))
  disc(y - lift, 0.92 * radius, colour)
  disc(y - lift - 0.1 * radius, 0.7 * radius, mix(colour, '#ffffff', 0.28))
}

/** The place: a wall of buttons. At the best moment all of them are lit. */
export function drawWall(surface: Surface, width: number, height: number, lit: boolean) {
  surface.fillStyle = gradient(surface, [0, 0, 0, height], [0, '#0d5a55'], [0.6, '#083a38'], [1, '#04201f'])
  surface.fillRect(0, 0, width, height)
  // A stage 390 wide gives buttons 65 apart.
  const step = clamp(width / 6, 64, 110)
  // Odd rows are shifted by half a step and rows lie 0.87 of a step apart, so the buttons pack
  // like a honeycomb. Both loops run past the edge, which leaves cut-off buttons there and no gap.
  for (let row = 0; row * step * 0.87 < height + step; row++)
    for (let column = 0; column * step < width + step; column++) {
      const [x, y] = [(column + (row % 2 ? 0.5 : 0)) * step, row * step * 0.87]
      const colour = fillOf(3 * column + 5 * row)
      if (lit) glow(surface, x, y, 0.75 * step, colour, 0.45)
      drawButton(surface, x, y, 0.34 * step, lit ? colour : mix('#0b4a46', colour, 0.16))
    }
  // A name stands at the top, and piles at the bottom: neither may drown among buttons.
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, height],
    [0, 'rgba(4, 32, 31, 0.94)'],
    [0.2, 'rgba(4, 32, 31, 0.82)'],
    [0.4, 'rgba(4, 32, 31, 0.3)'],
    [1, 'rgba(4, 32, 31, 0.7)'],
  )
  surface.fillRect(0, 0, width, height)
}

/** A score is a pile of buttons, one for each right tap, under whoever tapped them. */
export const drawPile: DrawScores = (surface, width, height, given) => {
  const scores = given.map(score => Math.floor(clamp(score, 0, 10)))
  // All piles share one scale, so their heights can be compared.
  const most = Math.max(...scores, 3)
  // The words below begin softly.
  const floor = height - 34
  const face = Math.min(0.42 * height, 0.27 * width, 190)
  // The highest pile and the face on it must fit above the floor. At 400 by 400 with a score of 10
  // there is room for 24.6 a cap, but 0.15 of the face, 16.2, is less and wins.
  const step = Math.min((floor - face - 12) / most, 0.15 * face)
  const half = 0.46 * face
  const flat = 0.3
  return scores.map((score, n) => {
    const x = width * (scores.length > 1 ? 0.31 + 0.38 * n : 0.5)
    const base = floor - half * flat
    const top = base - score * step
    // Without the restore below, the caps would be added to the light instead of covering it.
    surface.save()
    surface.globalCompositeOperation = 'lighter'
    glow(surface, x, top - face / 2, face, '#fbbf24', 0.08 + 0.05 * score)
    surface.restore()
    for (let cap = 0; cap < score; cap++) {
      const y = base - cap * step
      const colour = fillOf(cap)
      surface.fillStyle = mix(colour, '#04201f', 0.4)
      surface.beginPath()
      // The near half of the rim, from right to left; the two lines then close the side of the
      // cap, and the lid is drawn over its upper edge.
      surface.ellipse(x, y, half, half * flat, 0, 0, Math.PI)
      surface.lineTo(x - half, y - 0.8 * step)
      surface.lineTo(x + half, y - 0.8 * step)
      surface.fill()
      surface.fillStyle = mix(colour, '#ffffff', 0.12)
      surface.beginPath()
      surface.ellipse(x, y - 0.8 * step, half, half * flat, 0, 0, 2 * Math.PI)
      surface.fill()
    }
    const size = 0.36 * face
    // Of two piles the first has its figure on the left, so that neither figure stands between
    // them.
    const aside = (scores.length > 1 && !n ? -1 : 1) * (half + 0.26 * face)
    return {
      x,
      y: top - face / 2 + half * flat * 0.4,
      size: face,
      figure: { x: x + aside, y: floor - size / 2, size },
    }
  })
}
