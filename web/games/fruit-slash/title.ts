import { gradient, type Surface } from '../kit/paint.ts'

/** Strokes of the letters in units of their height, and how wide each is. */
const LETTERS: Record<string, { path: string; width: number }> = {
  F: { path: 'M0 1V0H.56M0 .5H.44', width: 0.56 },
  R: { path: 'M0 1V0H.32A.25 .25 0 0 1 .32 .5H0M.3 .5L.58 1', width: 0.58 },
  U: { path: 'M0 0V.69A.31 .31 0 0 0 .62 .69V0', width: 0.62 },
  I: { path: 'M0 0V1', width: 0 },
  T: { path: 'M0 0H.62M.31 0V1', width: 0.62 },
  S: {
    path: 'M.54 .2A.27 .24 0 0 0 .27 0A.27 .25 0 0 0 .27 .5A.27 .25 0 0 1 .27 1A.27 .24 0 0 1 0 .8',
    width: 0.54,
  },
  L: { path: 'M0 0V1H.46', width: 0.46 },
  A: { path: 'M0 1L.33 0L.66 1M.14 .68H.52', width: 0.66 },
  H: { path: 'M0 0V1M.58 0V1M0 .5H.58', width: 0.58 },
}
const SPACE = 0.46
const INK = '#03161c'
/** How far the strokes reach over a letter's box. */
export const EDGE = 0.2

export const wordWidth = (word: string) =>
  [...word].reduce((sum, letter) => sum + LETTERS[letter]!.width, 0) + SPACE * (word.length - 1)

type Stroke = (wide: number, colour: string | CanvasGradient, dash?: [on: number, off: number]) => void

/** Skin, the pale layer below it, flesh, and what is in it. */
const SLICES: [skin: string, pith: string, flesh: string, inside: (stroke: Stroke) => void][] = [
  ['#1fae54', '#f4ffe3', '#fb4d6d', stroke => stroke(0.05, '#3b0a18', [0.035, 0.16])],
  ['#ff8a1e', '#fff3d6', '#ff9a2e', stroke => stroke(0.2, '#ffe3b0', [0.022, 0.125])],
  [
    '#8a5a1c',
    '#d9f99d',
    '#84cc16',
    stroke => {
      stroke(0.14, '#1f2a10', [0.028, 0.075])
      stroke(0.075, '#ecfccb')
    },
  ],
  ['#f5b914', '#fffbe0', '#fcd924', stroke => stroke(0.2, '#fffbd0', [0.022, 0.125])],
  ['#e23b3b', '#fff7da', '#fdecb0', stroke => stroke(0.055, '#8a4b1c', [0.04, 0.29])],
]

type Each = (path: Path2D, n: number) => void
function eachLetter(surface: Surface, word: string, x: number, y: number, high: number, draw: Each) {
  surface.save()
  surface.translate(x, y)
  surface.scale(high, high)
  surface.lineCap = surface.lineJoin = 'round'
  ;[...word].forEach((letter, n) => {
    const { path, width } = LETTERS[letter]!
    draw(new Path2D(path), n)
    surface.translate(width + SPACE, 0)
  })
  surface.restore()
}

const strokeOf =
  (surface: Surface, path: Path2D): Stroke =>
  (wide, colour, dash) => {
    surface.lineWidth = wide
    surface.strokeStyle = colour
    surface.lineCap = dash && wide > 0.1 ? 'butt' : 'round'
    surface.setLineDash(dash ?? [])
    surface.lineDashOffset = dash ? -dash[1] / 2 : 0
    surface.stroke(path)
  }

/** The letters stand out from the sky and cast a shadow on it. */
function drawGround(surface: Surface, word: string, x: number, y: number, high: number, wide: number) {
  for (const low of [0.075, 0])
    eachLetter(surface, word, x, y + low * high, high, path => strokeOf(surface, path)(wide, INK))
}

/** Every letter is cut from another fruit. */
export function drawFruit(surface: Surface, x: number, y: number, high: number) {
  drawGround(surface, 'FRUIT', x, y, high, 0.42)
  eachLetter(surface, 'FRUIT', x, y, high, (path, n) => {
    const stroke = strokeOf(surface, path)
    const [skin, pith, flesh, inside] = SLICES[n]!
    stroke(0.34, skin)
    stroke(0.265, pith)
    stroke(0.205, flesh)
    inside(stroke)
  })
}

/** Where the blade goes through the second word, in letter heights: at its left edge, and at its right one. */
const CUT = [0.74, 0.3] as const

/** One half of the word: what lies above the cut, or below it. */
export function drawSlash(surface: Surface, x: number, y: number, high: number, above: boolean) {
  const word = 'SLASH'
  const right = x + wordWidth(word) * high
  const [from, to] = CUT.map(at => y + at * high) as [number, number]
  const far = above ? y - high : y + 2 * high
  // The cut goes on to both sides.
  const on = (to - from) * (high / (right - x))
  surface.save()
  surface.beginPath()
  surface.moveTo(x - high, from - on)
  surface.lineTo(right + high, to + on)
  surface.lineTo(right + high, far)
  surface.lineTo(x - high, far)
  surface.clip()
  drawGround(surface, word, x, y, high, 0.4)
  eachLetter(surface, word, x, y, high, path => {
    const stroke = strokeOf(surface, path)
    stroke(0.3, '#ec1380')
    stroke(0.25, gradient(surface, [0, -0.1, 0, 1.1], [0, '#ffffff'], [0.5, '#fff4f9'], [1, '#ffc9e2']))
  })
  // The cut face of the letters.
  surface.globalCompositeOperation = 'source-atop'
  surface.lineWidth = 0.13 * high
  surface.strokeStyle = '#ec1380'
  surface.beginPath()
  surface.moveTo(x - high, from - on)
  surface.lineTo(right + high, to + on)
  surface.stroke()
  surface.restore()
}
