/*
 * Draws a title of two words as thick round strokes, laid out in units of its own and scaled to
 * the width asked for. The letters' widths give the size of the whole, and `drawTitle` and
 * `ringOf` both reckon from it. A change to a letter, a word or a gap therefore moves the drawing
 * and the ring together.
 */
import { type Box, mix, type Surface } from '../kit/paint.ts'

/** Letters as a snake writes them, 100 high. */
const STROKES: Record<string, [width: number, ...paths: string[]]> = {
  R: [64, 'M0 100V0H34A30 30 0 0 1 34 60H4', 'M34 60L64 100'],
  I: [0, 'M0 0V100'],
  D: [68, 'M0 0V100H18A50 50 0 0 0 18 0Z'],
  U: [66, 'M0 0V64A33 33 0 0 0 66 64V0'],
  V: [68, 'M0 0L34 100L68 0'],
  A: [72, 'M0 100L36 0L72 100', 'M15 66H57'],
  E: [56, 'M56 0H0V100H56', 'M0 50H46'],
  O: [100],
}
const THICK = 23
/**
 * Measured between the paths: each stroke reaches half its thickness into the gap, which leaves 24
 * clear.
 */
const GAP = 24 + THICK
/**
 * The dark edge reaches 15 beyond a path, so 19.5 holds it.
 */
const MARGIN = THICK / 2 + 8

/**
 * ADEDO has 364 of letters and four gaps of 47, which makes 552; with both margins the title is
 * 591 wide. A letter without an entry in `STROKES` throws as soon as the module loads.
 */
const widthOf = (word: string) =>
  [...word].reduce((sum, letter) => sum + STROKES[letter]![0], 0) + GAP * (word.length - 1)
const WORDS = ['RIDUV', 'ADEDO']
const WIDTH = Math.max(...WORDS.map(widthOf)) + 2 * MARGIN
const LINE = 100 + THICK + 22
const HEIGHT = LINE + 100 + 2 * MARGIN
export const titleRatio = HEIGHT / WIDTH

function drawLetter(surface: Surface, paths: Path2D[], colour: string) {
  const stroke = (style: string, width: number, shift = 0) => {
    surface.strokeStyle = style
    surface.lineWidth = width
    surface.save()
    surface.translate(-shift, -shift)
    for (const path of paths) surface.stroke(path)
    surface.restore()
  }
  // The widest stroke goes first, so that the colour on top leaves a dark rim of 3.5 on either
  // side.
  stroke('rgba(5, 46, 22, 0.85)', THICK + 7)
  stroke(colour, THICK)
  // Dashes of no length become round dots, but only with the round line cap that `drawTitle` sets.
  surface.setLineDash([0, THICK * 0.98])
  stroke('rgba(5, 46, 22, 0.3)', THICK * 0.42)
  // Without this the highlight would be dotted too.
  surface.setLineDash([])
  surface.globalAlpha = 0.75
  stroke(mix(colour, '#f3fff6', 0.5), THICK * 0.2, THICK * 0.24)
  surface.globalAlpha = 1
}

/** The game's name. Its last letter is only a groove: a living snake closes it. */
export function drawTitle(surface: Surface, x: number, y: number, width: number) {
  surface.save()
  surface.translate(x, y)
  surface.scale(width / WIDTH, width / WIDTH)
  surface.lineCap = 'round'
  surface.lineJoin = 'round'
  let n = 0
  WORDS.forEach((word, line) => {
    surface.save()
    surface.translate((WIDTH - widthOf(word)) / 2, MARGIN + line * LINE)
    for (const letter of word) {
      const [wide, ...paths] = STROKES[letter]!
      // `n` counts on across both words, so the tint climbs from 0.1 at the first letter to 1 at
      // the tenth.
      const colour = mix('#22a552', '#4ade80', 0.1 + 0.1 * n++)
      // The last letter has a width but no paths: its place stays empty.
      if (paths.length)
        drawLetter(
          surface,
          paths.map(path => new Path2D(path)),
          colour,
        )
      surface.translate(wide + GAP, 0)
    }
    surface.restore()
  })
  surface.restore()
}

/** Place of the last letter in a title of that width. */
export function ringOf({ x, y, width }: Pick<Box, 'x' | 'y' | 'width'>) {
  const unit = width / WIDTH
  // The right end of the centred word, less half the last letter: (591 + 552) / 2 - 50 = 521.5.
  const middle = (WIDTH + widthOf('ADEDO')) / 2 - 50
  return {
    x: x + middle * unit,
    y: y + (MARGIN + LINE + 50) * unit,
    radius: 50 * unit,
    r: (THICK / 2) * unit,
  }
}
export type Ring = ReturnType<typeof ringOf>
