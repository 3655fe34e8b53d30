/*
 * Draws the game's name as two words of stroked letters, one above the other. `drawTitle` sets
 * glow and places from the width alone, and `drawWord` strokes each letter from its path.
 */
import { glow, gradient, mix, type Surface } from '../kit/paint.ts'
import { BLUE, MAGENTA } from './towers.ts'

/** Bent like lightning, in units of their height. */
const LETTERS: Record<string, { path: string; width: number }> = {
  T: { path: 'M0 0H.62M.34 0L.26 .5H.36L.3 1', width: 0.62 },
  A: { path: 'M0 1L.3 0L.62 1M.1 .66H.5', width: 0.62 },
  P: { path: 'M0 1V0H.44L.58 .16V.4L.44 .56H0', width: 0.58 },
  D: { path: 'M0 0H.36L.6 .24V.76L.36 1H0Z', width: 0.6 },
  U: { path: 'M0 0V.78L.2 1H.4L.6 .78V0', width: 0.6 },
  E: { path: 'M.54 0H0V1H.54M0 .5H.44', width: 0.54 },
  L: { path: 'M0 0V1H.52', width: 0.52 },
}
const SPACE = 0.3
/**
 * Gaps stand only between letters: TAP is 0.62 + 0.62 + 0.58 + 2 * 0.3 = 2.42 heights wide.
 */
const widthOf = (word: string) =>
  [...word].reduce((sum, letter) => sum + LETTERS[letter]!.width, SPACE * (word.length - 1))

/**
 * At width 1 the second word starts at 0.27 + 0.13 = 0.4 and ends at 0.67, just within the ratio
 * of 0.68.
 */
const HIGH = 0.27
/** Height of the title for a width of 1. */
export const titleRatio = 2 * HIGH + 0.14

function drawWord(surface: Surface, word: string, middle: number, y: number, high: number, colour: string) {
  surface.save()
  surface.translate(middle - (widthOf(word) * high) / 2, y)
  // Line widths below are scaled too, so they are shares of the letter's height.
  surface.scale(high, high)
  surface.lineJoin = 'miter'
  surface.lineCap = 'square'
  for (const letter of word) {
    const { path, width } = LETTERS[letter]!
    const stroke = new Path2D(path)
    const layers: [wide: number, fill: string | CanvasGradient][] = [
      [0.32, '#0b0822'],
      [0.2, gradient(surface, [0, 0, 0, 1], [0, mix(colour, '#ffffff', 0.45)], [1, colour])],
      [0.05, '#ffffff'],
    ]
    // Widest first, so that each narrower stroke lies on top of the last.
    for (const [wide, fill] of layers) {
      surface.lineWidth = wide
      surface.strokeStyle = fill
      surface.stroke(stroke)
    }
    surface.translate(width + SPACE, 0)
  }
  surface.restore()
}

export function drawTitle(surface: Surface, x: number, y: number, width: number) {
  const high = HIGH * width
  const middle = x + width / 2
  // Keeps the adding blend to the glows; the words' dark edges would vanish under it.
  surface.save()
  surface.globalCompositeOperation = 'lighter'
  glow(surface, middle, y + 0.5 * high, 0.6 * width, BLUE, 0.4, 0.5)
  glow(surface, middle, y + 1.7 * high, 0.6 * width, MAGENTA, 0.4, 0.5)
  surface.restore()
  drawWord(surface, 'TAP', middle, y + 0.04 * width, high, BLUE)
  drawWord(surface, 'DUEL', middle, y + high + 0.13 * width, high, MAGENTA)
}
