/*
 * Paints the two words of the title from strokes of its own instead of a font. All measures are in
 * letter heights; drawWord scales them to pixels and lays the same strokes over each other several
 * times, from dark and wide to bright and thin. Only the first word gets a bill, an eye and a
 * tail.
 */
import { gradient, type Surface } from '../kit/paint.ts'

/** Strokes of the letters in units of their height, and how wide each is. */
const LETTERS: Record<string, { path: string; width: number }> = {
  D: { path: 'M0 0V1H.2A.42 .42 0 0 0 .62 .58V.42A.42 .42 0 0 0 .2 0Z', width: 0.62 },
  U: { path: 'M0 0V.69A.31 .31 0 0 0 .62 .69V0', width: 0.62 },
  C: { path: 'M.6 .24A.31 .31 0 0 0 0 .31V.69A.31 .31 0 0 0 .6 .76', width: 0.6 },
  K: { path: 'M0 0V1M.56 0L.04 .56M.2 .42L.58 1', width: 0.58 },
  S: {
    path: 'M.54 .2A.27 .24 0 0 0 .27 0A.27 .25 0 0 0 .27 .5A.27 .25 0 0 1 .27 1A.27 .24 0 0 1 0 .8',
    width: 0.54,
  },
  H: { path: 'M0 0V1M.58 0V1M0 .5H.58', width: 0.58 },
  O: { path: 'M0 .31A.31 .31 0 0 1 .62 .31V.69A.31 .31 0 0 1 0 .69Z', width: 0.62 },
  T: { path: 'M0 0H.62M.31 0V1', width: 0.62 },
  // The sight's place: it comes and goes by itself.
  '+': { path: '', width: 0.8 },
}
const SPACE = 0.32
const THICK = 0.23
const INK = '#12303a'

/**
 * Gaps lie only between letters: DUCK is 2.42 of letters and three gaps of 0.32, 3.38 in all. A
 * letter that LETTERS lacks throws.
 */
export const wordWidth = (word: string) =>
  [...word].reduce((sum, letter) => sum + LETTERS[letter]!.width, 0) + SPACE * (word.length - 1)

/** Middle of a letter, in letter heights from the word's left edge. */
export const letterAt = (word: string, n: number) =>
  wordWidth(word.slice(0, n)) + (n ? SPACE : 0) + LETTERS[word[n]!]!.width / 2

type Fill = string | CanvasGradient
/**
 * Each letter moves the origin on to the next one, and restore takes it back, so that every layer
 * starts at the same place. The empty path of '+' paints nothing but still takes its room.
 */
function strokeWord(surface: Surface, word: string, wide: number, colour: Fill) {
  surface.save()
  surface.lineWidth = wide
  surface.strokeStyle = colour
  for (const letter of word) {
    const { path, width } = LETTERS[letter]!
    surface.stroke(new Path2D(path))
    surface.translate(width + SPACE, 0)
  }
  surface.restore()
}

/** From head to belly, a drake's plumage. */
const plumage = (surface: Surface) =>
  gradient(
    surface,
    [0, -0.1, 0, 1.1],
    [0, '#4fb577'],
    [0.2, '#2e8b55'],
    [0.36, '#1f6b40'],
    [0.361, '#fffaf0'],
    [0.43, '#fffaf0'],
    [0.431, '#8a5a34'],
    [0.62, '#a8713f'],
    [1, '#dba66a'],
  )
const bill = (surface: Surface) =>
  gradient(surface, [0, -0.1, 0, 1.1], [0, '#ffe27a'], [0.45, '#fbb62b'], [1, '#f08c14'])

/** The word is a duck: its bill at the D, a curled tail at the K. */
function drawBill(surface: Surface) {
  // The outline comes first and the filling covers its inner half. The right end lies under the D,
  // which is painted later.
  surface.lineWidth = 0.075
  surface.strokeStyle = INK
  surface.beginPath()
  surface.moveTo(-0.06, 0)
  surface.bezierCurveTo(-0.24, 0, -0.3, 0.09, -0.42, 0.1)
  surface.bezierCurveTo(-0.46, 0.14, -0.44, 0.2, -0.38, 0.2)
  surface.bezierCurveTo(-0.28, 0.24, -0.16, 0.25, -0.06, 0.24)
  surface.closePath()
  surface.stroke()
  surface.fillStyle = gradient(surface, [0, 0, 0, 0.25], [0, '#ffd257'], [1, '#f08c14'])
  surface.fill()
}
function drawEye(surface: Surface) {
  // From large to small, each on top of the last: white, pupil and a glint, which alone sits 0.02
  // higher.
  for (const [x, r, colour] of [
    [0.01, 0.075, '#ffffff'],
    [-0.005, 0.047, '#10101a'],
    [-0.018, 0.016, '#ffffff'],
  ] as const) {
    surface.fillStyle = colour
    surface.beginPath()
    surface.arc(x, 0.05 - (r < 0.02 ? 0.02 : 0), r, 0, 2 * Math.PI)
    surface.fill()
  }
}
function drawTail(surface: Surface, width: number) {
  // Starts at the word's lower right corner. The same curl is drawn twice, and the thinner green
  // leaves an ink edge of 0.0375 on both sides.
  surface.save()
  surface.translate(width, 1)
  surface.lineCap = 'round'
  const curl = new Path2D('M0 -.02C.2 .05 .3 -.1 .22 -.2C.16 -.26 .08 -.2 .13 -.14')
  for (const [wide, colour] of [
    [0.15, INK],
    [0.075, '#4fb577'],
  ] as const) {
    surface.lineWidth = wide
    surface.strokeStyle = colour
    surface.stroke(curl)
  }
  surface.restore()
}

export const DUCK = 'DUCK'
export const SHOOT = 'SHO+T'
/**
 * x and y are the upper left corner of the letters, and high their height in pixels; the thick
 * strokes, bill and tail reach beyond.
 */
export function drawWord(
  surface: Surface,
  text: typeof DUCK | typeof SHOOT,
  x: number,
  y: number,
  high: number,
) {
  const isDuck = text === DUCK
  const width = wordWidth(text)
  surface.save()
  surface.translate(x, y)
  surface.scale(high, high)
  surface.lineCap = surface.lineJoin = 'round'
  // A shadow, slightly lower than the word and beneath everything else.
  surface.save()
  surface.translate(0.015, 0.06)
  strokeWord(surface, text, THICK + 0.1, INK)
  surface.restore()
  if (isDuck) {
    drawTail(surface, width)
    drawBill(surface)
  }
  // Ink 0.33 wide under colour 0.23 wide leaves an edge of 0.05. It also covers the roots of bill
  // and tail, so it must follow them.
  strokeWord(surface, text, THICK + 0.1, INK)
  strokeWord(surface, text, THICK, isDuck ? plumage(surface) : bill(surface))
  // Light from above on every stroke.
  surface.save()
  surface.translate(-0.035, -0.045)
  const gloss = gradient(
    surface,
    [0, 0, 0, 0.8],
    [0, 'rgba(255, 255, 255, 0.75)'],
    [1, 'rgba(255, 255, 255, 0)'],
  )
  strokeWord(surface, text, 0.035, gloss)
  surface.restore()
  // Last of all, or the strokes of the D would hide it.
  if (isDuck) drawEye(surface)
  surface.restore()
}
