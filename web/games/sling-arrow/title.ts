import { glow, gradient, mix, type Surface } from '../kit/paint.ts'
import { drawRock } from './art/arrow.ts'
import { disc } from './art/pen.ts'

/**
 * Start and end of the board's middle line; the thickness is added in `drawPlank`.
 */
type Plank = [x0: number, y0: number, x1: number, y1: number]
interface Letter {
  planks: Plank[]
  width: number
}
/** Letters nailed together of boards, in units of their height. The first board lies lowest. */
const LETTERS: Record<string, Letter> = {
  S: {
    planks: [
      [0.52, 0.1, 0.1, 0.1],
      [0.08, 0.5, 0.52, 0.5],
      [0.5, 0.9, 0.06, 0.9],
      [0.1, 0.12, 0.1, 0.48],
      [0.5, 0.52, 0.5, 0.88],
    ],
    width: 0.6,
  },
  L: {
    planks: [
      [0.1, 0.04, 0.1, 0.94],
      [0.06, 0.9, 0.52, 0.9],
    ],
    width: 0.56,
  },
  N: {
    planks: [
      [0.1, 0.04, 0.1, 0.96],
      [0.58, 0.04, 0.58, 0.96],
      [0.13, 0.12, 0.55, 0.88],
    ],
    width: 0.68,
  },
  G: {
    planks: [
      [0.58, 0.1, 0.1, 0.1],
      [0.56, 0.9, 0.1, 0.9],
      [0.36, 0.54, 0.58, 0.54],
      [0.1, 0.08, 0.1, 0.92],
      [0.56, 0.56, 0.56, 0.9],
    ],
    width: 0.66,
  },
  A: {
    planks: [
      [0.2, 0.66, 0.5, 0.66],
      [0.08, 0.96, 0.32, 0.08],
      [0.62, 0.96, 0.38, 0.08],
    ],
    width: 0.7,
  },
  R: {
    planks: [
      [0.24, 0.54, 0.56, 0.95],
      [0.06, 0.1, 0.5, 0.1],
      [0.06, 0.52, 0.5, 0.52],
      [0.5, 0.12, 0.5, 0.5],
      [0.1, 0.04, 0.1, 0.96],
    ],
    width: 0.62,
  },
  W: {
    planks: [
      [0.24, 0.94, 0.42, 0.3],
      [0.6, 0.94, 0.42, 0.3],
      [0.08, 0.05, 0.24, 0.94],
      [0.76, 0.05, 0.6, 0.94],
    ],
    width: 0.84,
  },
  /** An arrow that stands upright, and a target. */
  I: { planks: [], width: 0.44 },
  O: { planks: [], width: 0.98 },
}
const GAP = 0.13
const THICK = 0.175
const DARK = '#4f2410'

/**
 * Starting at -GAP takes off the gap after the last letter: SLING is 2.94 of letters and 4 gaps of
 * 0.13, so 3.46. A letter missing from the table throws.
 */
const wordWidth = (word: string) =>
  [...word].reduce((sum, letter) => sum + LETTERS[letter]!.width + GAP, -GAP)

function drawPlank(surface: Surface, [x0, y0, x1, y1]: Plank, n: number) {
  // The board reaches half a thickness past both points, so that boards meeting at a corner
  // overlap.
  const long = Math.hypot(x1 - x0, y1 - y0) + THICK
  surface.save()
  surface.translate((x0 + x1) / 2, (y0 + y1) / 2)
  // Nobody saws quite straight.
  surface.rotate(Math.atan2(y1 - y0, x1 - x0) + [0.02, -0.03, 0.025, -0.015, 0.03][n % 5]!)
  // Called twice: first larger and dark, then at its true size on top, which leaves a dark rim of
  // 0.022.
  const board = (grow: number) => {
    surface.beginPath()
    surface.roundRect(-long / 2 - grow, -THICK / 2 - grow, long + 2 * grow, THICK + 2 * grow, 0.035)
    surface.fill()
  }
  surface.fillStyle = DARK
  board(0.022)
  // Tone and tilt depend on the board's index, not on chance, so the title looks the same in every
  // drawing.
  const tone = ['#f7c873', '#ffd98c', '#efb95f'][n % 3]!
  surface.fillStyle = gradient(
    surface,
    [0, -THICK / 2, 0, THICK / 2],
    [0, mix(tone, '#ffffff', 0.45)],
    [0.18, tone],
    [1, mix(tone, '#9c4d17', 0.55)],
  )
  board(0)
  surface.strokeStyle = 'rgba(122, 62, 20, 0.35)'
  surface.lineWidth = 0.012
  surface.beginPath()
  for (const y of [-0.03, 0.025, 0.06]) {
    // The grain bends down on odd boards and up on even ones.
    surface.moveTo(-long / 2 + 0.05, y)
    surface.quadraticCurveTo(0, y + 0.022 * (n % 2 ? 1 : -1), long / 2 - 0.05, y)
  }
  surface.stroke()
  for (const side of [-1, 1]) {
    // A nail at each end, with a small highlight up and to the left.
    disc(surface, side * (long / 2 - THICK / 2), 0, 0.022, DARK)
    disc(surface, side * (long / 2 - THICK / 2) - 0.006, -0.008, 0.009, '#ffe9bd')
  }
  surface.restore()
}

/** The rings of a straw target. */
function drawRings(surface: Surface, x: number, y: number, r: number) {
  disc(surface, x + 0.05 * r, y + 0.1 * r, r, 'rgba(58, 22, 8, 0.4)')
  // From the largest to the smallest, since each disc covers the middle of the one before.
  for (const [share, tone] of [
    [1, DARK],
    [0.95, '#e0254f'],
    [0.74, '#fff6e6'],
    [0.53, '#e0254f'],
    [0.32, '#fff6e6'],
    [0.14, '#ffc933'],
  ] as const)
    disc(surface, x, y, share * r, tone)
  surface.fillStyle = gradient(
    surface,
    [x - r, y - r, x + r, y + r],
    [0, 'rgba(255, 255, 255, 0.35)'],
    [0.45, 'rgba(255, 255, 255, 0)'],
    [1, 'rgba(70, 10, 30, 0.3)'],
  )
  surface.beginPath()
  surface.arc(x, y, 0.95 * r, 0, 2 * Math.PI)
  surface.fill()
}

/** A word with letters so high. */
function drawWord(surface: Surface, word: string, x: number, y: number, high: number) {
  surface.save()
  surface.translate(x, y)
  surface.scale(high, high)
  let at = 0
  for (const letter of word) {
    const { planks, width } = LETTERS[letter]!
    surface.save()
    surface.translate(at, 0)
    planks.forEach((plank, n) => {
      drawPlank(surface, plank, n)
    })
    surface.restore()
    // The rings take the place of boards; their radius of 0.49 fills the width of 0.98.
    if (letter === 'O') drawRings(surface, at + width / 2, 0.5, 0.49)
    at += width + GAP
  }
  surface.restore()
  const arrow = word.indexOf('I')
  if (arrow < 0) return
  // For SLING: SL is 1.29 wide, then a gap of 0.13 and half of 0.44, so 1.64 letter heights from
  // the left.
  const middle = wordWidth(word.slice(0, arrow)) + GAP + LETTERS.I!.width / 2
  // A quarter turn back makes it stand upright.
  drawRock(surface, x + middle * high, y + 0.53 * high, 0.128 * high, -Math.PI / 2)
}

export interface TitlePlace {
  x: number
  y: number
  /** Height of a letter. */
  high: number
}
const LINES = ['SLING', 'ARROW'] as const
/**
 * ARROW, at 4.28, is the wider line.
 */
const WIDEST = Math.max(...LINES.map(wordWidth))
/**
 * The second line starts 1.14 down and is 1 high, hence 2.14. The middle of the O lies half a
 * letter into it, at 1.64.
 */
export const titleSize = (high: number) => ({ width: WIDEST * high, height: 2.14 * high })

/** The middle of the O, which is a target. */
export const bullseye = ({ x, y, high }: TitlePlace) => ({
  x: x + (wordWidth('ARR') + GAP + LETTERS.O!.width / 2) * high,
  y: y + 1.64 * high,
})

/** The game's name in two lines. */
export function drawTitle(surface: Surface, { x, y, high }: TitlePlace) {
  glow(surface, x + (WIDEST * high) / 2, y + high, 0.62 * WIDEST * high, '#ffe9a8', 0.5, 0.5)
  // The shorter line is centred: (4.28 - 3.46) / 2 moves it 0.41 letter heights to the right.
  drawWord(surface, LINES[0], x + ((WIDEST - wordWidth(LINES[0])) * high) / 2, y, high)
  drawWord(surface, LINES[1], x, y + 1.14 * high, high)
}
