import type { Point } from '../kit/effects.ts'
import { gradient, type Surface } from '../kit/paint.ts'

// Letters as on an old film poster, 10 units high: thick and thin strokes that end in flat feet.

const THICK = 2.7
const THIN = 1.3
const FOOT = 1.1

type Draw = (shape: Path2D) => void
interface Letter {
  width: number
  draw: Draw
}

const box = (shape: Path2D, x: number, y: number, width: number, height: number) =>
  shape.rect(x, y, width, height)
/** A slanted stroke from the top edge to the bottom edge or back, as wide as `thick` along them. */
function slant(shape: Path2D, top: number, bottom: number, thick: number) {
  shape.moveTo(top, 0)
  shape.lineTo(top + thick, 0)
  shape.lineTo(bottom + thick, 10)
  shape.lineTo(bottom, 10)
  shape.closePath()
}
function stem(shape: Path2D, x: number) {
  box(shape, x + 0.9, 0, THICK, 10)
  box(shape, x, 0, 4.5, FOOT)
  box(shape, x, 10 - FOOT, 4.5, FOOT)
}

const LETTERS: Record<string, Letter> = {
  W: {
    width: 13,
    draw(shape) {
      slant(shape, 0.8, 3.2, THICK)
      slant(shape, 6.2, 4.2, THIN)
      slant(shape, 5.4, 7.8, THICK)
      slant(shape, 10.9, 8.9, THIN)
      box(shape, 0, 0, 4.4, FOOT)
      box(shape, 4.9, 0, 3.8, FOOT)
      box(shape, 9.8, 0, 3.2, FOOT)
    },
  },
  H: {
    width: 10.2,
    draw(shape) {
      stem(shape, 0)
      stem(shape, 5.7)
      box(shape, 3, 4.4, 4, THIN)
    },
  },
  D: {
    width: 9.8,
    draw(shape) {
      stem(shape, 0)
      shape.moveTo(3, 0)
      shape.bezierCurveTo(8.2, 0, 9.8, 2, 9.8, 5)
      shape.bezierCurveTo(9.8, 8, 8.2, 10, 3, 10)
      shape.lineTo(3, 8.8)
      shape.bezierCurveTo(6, 8.8, 7, 7.4, 7, 5)
      shape.bezierCurveTo(7, 2.6, 6, 1.2, 3, 1.2)
      shape.closePath()
    },
  },
  U: {
    width: 9.6,
    draw(shape) {
      box(shape, 0, 0, 4.5, FOOT)
      box(shape, 6.3, 0, 3.3, FOOT)
      // In the feet's own direction, or they would cut holes into it.
      shape.moveTo(0.9, 0)
      shape.lineTo(3.6, 0)
      shape.lineTo(3.6, 6.4)
      shape.bezierCurveTo(3.6, 8, 4.1, 8.9, 5.4, 8.9)
      shape.bezierCurveTo(6.7, 8.9, 7.3, 8, 7.3, 6.4)
      shape.lineTo(7.3, 0)
      shape.lineTo(8.6, 0)
      shape.lineTo(8.6, 6.4)
      shape.bezierCurveTo(8.6, 9, 7.4, 10.2, 4.9, 10.2)
      shape.bezierCurveTo(2.4, 10.2, 0.9, 9, 0.9, 6.4)
      shape.closePath()
    },
  },
  N: {
    width: 10.4,
    draw(shape) {
      box(shape, 1.1, 0, THIN, 10)
      box(shape, 0, 10 - FOOT, 3.6, FOOT)
      box(shape, 0, 0, 3, FOOT)
      slant(shape, 0.9, 6.5, THICK)
      box(shape, 7.9, 0, THIN, 10)
      box(shape, 6.8, 0, 3.6, FOOT)
    },
  },
  I: { width: 4.5, draw: shape => stem(shape, 0) },
  T: {
    width: 9.2,
    draw(shape) {
      box(shape, 3.25, 0, THICK, 10)
      box(shape, 2.2, 10 - FOOT, 4.8, FOOT)
      box(shape, 0, 0, 9.2, 1.5)
      box(shape, 0, 0, 1.1, 3.3)
      box(shape, 8.1, 0, 1.1, 3.3)
    },
  },
  /** The lens of a magnifying glass. */
  O: { width: 10.6, draw: () => {} },
}
const GAP = 0.9
const LINES = ['WHO', 'DUNIT']
const widthOf = (line: string) =>
  [...line].reduce((sum, char) => sum + LETTERS[char]!.width, (line.length - 1) * GAP)

/** In units: the longer line's width, and the height of both with the space between them. */
export const TITLE = { width: widthOf('DUNIT'), height: 22.5 }

/** Where the magnifying glass has its middle, in page pixels. */
export interface Lens extends Point {
  radius: number
}

/** Draws the title from its top left corner and tells where the lens has its middle. */
export function drawTitle(surface: Surface, left: number, top: number, unit: number) {
  const lens: Lens = { x: 0, y: 0, radius: 4.6 * unit }
  LINES.forEach((line, row) => {
    let x = left + ((TITLE.width - widthOf(line)) / 2) * unit
    const y = top + row * 12.5 * unit
    const shape = new Path2D()
    for (const char of line) {
      const { width, draw } = LETTERS[char]!
      const letter = new Path2D()
      draw(letter)
      shape.addPath(letter, new DOMMatrix([unit, 0, 0, unit, x, y]))
      if (char === 'O') Object.assign(lens, { x: x + (width / 2) * unit, y: y + 5 * unit })
      x += (width + GAP) * unit
    }
    const isPink = row === 1
    // Its own long shadow, as if a lamp stood at the upper left.
    surface.fillStyle = isPink ? '#5a0a35' : '#3a2a45'
    for (let depth = 8; depth > 0; depth--) {
      surface.save()
      surface.translate(depth * 0.09 * unit, depth * 0.09 * unit)
      surface.fill(shape)
      surface.restore()
    }
    const [light, deep] = isPink ? ['#ff5fae', '#ec1380'] : ['#fffaf0', '#e6d3b0']
    surface.fillStyle = gradient(surface, [0, y, 0, y + 10 * unit], [0, light], [1, deep])
    surface.fill(shape)
  })
  drawGlass(surface, lens, unit)
  return lens
}

function drawGlass(surface: Surface, { x, y, radius }: Lens, unit: number) {
  surface.save()
  surface.translate(x, y)
  surface.lineCap = 'round'
  for (const [colour, width] of [
    ['#3a1d10', 2.5],
    ['#a85a2a', 1.7],
  ] as const) {
    surface.beginPath()
    surface.moveTo(0.78 * radius, 0.78 * radius)
    surface.lineTo(1.62 * radius, 1.62 * radius)
    surface.lineWidth = width * unit
    surface.strokeStyle = colour
    surface.stroke()
  }
  surface.beginPath()
  surface.arc(0, 0, radius, 0, 7)
  surface.fillStyle = '#1d2440'
  surface.fill()
  surface.lineWidth = 1.7 * unit
  surface.strokeStyle = gradient(surface, [-radius, -radius, radius, radius], [0, '#fff2cf'], [1, '#c98a1c'])
  surface.stroke()
  surface.restore()
}
