import { mix, picture, type Surface } from '../kit/paint.ts'

/** The tiles' colours, for everything that is drawn: as in the style sheet, and the largest last. */
const COLOURS = [
  '#f6f1e8',
  '#e9d3b8',
  '#f2a07b',
  '#f08562',
  '#ef6a5e',
  '#ef4e6b',
  '#ee3578',
  '#ec1380',
  '#d9116a',
  '#c00f5d',
  '#e21277',
  '#3a2f7a',
]
export const colourOf = (value: number) => COLOURS[Math.min(Math.log2(value), COLOURS.length) - 1]!

const roundBox = (surface: Surface, x: number, y: number, w: number, h: number, r: number) => {
  surface.beginPath()
  surface.roundRect(x, y, w, h, r)
  surface.fill()
}

/** A little square cake under icing that runs down its sides, drawn once for each value and size. */
const drawn = new Map<string, HTMLCanvasElement>()
export function sweet(value: number, size: number): HTMLCanvasElement {
  const key = `${value}/${size}`
  const known = drawn.get(key)
  if (known) return known
  const made = picture(size, size, surface => {
    const colour = colourOf(value)
    surface.fillStyle = mix(colour, '#5b1f3a', 0.34)
    roundBox(surface, 0, 0, size, size, 0.24 * size)
    surface.fillStyle = colour
    roundBox(surface, 0, 0, size, 0.66 * size, 0.24 * size)
    // Three drops of icing.
    for (const [x, wide, deep] of [
      [0.04, 0.24, 0.82],
      [0.36, 0.22, 0.74],
      [0.68, 0.27, 0.86],
    ] as const)
      roundBox(surface, x * size, 0.4 * size, wide * size, (deep - 0.4) * size, (wide * size) / 2)
    surface.fillStyle = 'rgba(255, 255, 255, 0.5)'
    roundBox(surface, 0.17 * size, 0.12 * size, 0.34 * size, 0.08 * size, 0.04 * size)
  })
  drawn.set(key, made)
  return made
}
