import { ExtrudeGeometry, Path, Shape, ShapeGeometry, Vector2 } from 'three'
import { melt, still } from './melt.ts'

export const LETTER_HIGH = 135
/** Narrower than a tile. */
const WIDE = 72
const DEEP = 24

/** Outlines and holes from the lower left corner. */
const OUTLINES: Record<string, string[]> = {
  V: ['0 135 24 135 36 48 48 135 72 135 49 0 23 0'],
  O: ['13 0 59 0 72 13 72 122 59 135 13 135 0 122 0 13', '24 27 24 108 48 108 48 27'],
  Z: ['0 135 72 135 72 105 29 27 72 27 72 0 0 0 0 30 43 108 0 108'],
  E: ['0 0 67 0 67 27 24 27 24 55 58 55 58 81 24 81 24 108 67 108 67 135 0 135'],
  R: ['0 0 24 0 24 46 29 46 46 0 72 0 53 51 70 66 70 122 57 135 0 135', '24 71 24 109 46 109 46 71'],
  A: ['0 0 24 0 28 30 44 30 48 0 72 0 49 135 23 135', '32 55 36 92 40 55'],
}

const points = (outline: string) => {
  const numbers = outline.split(' ').map(Number)
  return numbers.flatMap((x, n) => (n % 2 ? [] : [new Vector2(x - WIDE / 2, numbers[n + 1]!)]))
}

/** White as a hen, its sides as red as her comb. It stands on the ground and looks at −y. */
export function letterShape(name: string) {
  const [outline, ...holes] = OUTLINES[name]!.map(points)
  const shape = new Shape(outline)
  shape.holes.push(...holes.map(hole => new Path(hole)))
  const body = new ExtrudeGeometry(shape, { depth: DEEP, bevelEnabled: false })
  const upright: [number, number, number] = [Math.PI / 2, 0, 0]
  return still(
    melt([
      { shape: body, color: 0xe2333a, at: [0, DEEP / 2, 0], turn: upright },
      // They face away from the sun, and are white all the same.
      {
        shape: new ShapeGeometry(shape),
        color: 0xffffff,
        light: 1.2,
        at: [0, -DEEP / 2 - 0.3, 0],
        turn: upright,
      },
    ]),
  )
}
