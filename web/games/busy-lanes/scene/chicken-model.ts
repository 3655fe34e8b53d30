import { ConeGeometry, CylinderGeometry, SphereGeometry, TorusGeometry } from 'three'
import { mix } from '../../kit/paint.ts'
import { melt, type Part } from './melt.ts'

const ball = new SphereGeometry(1, 11, 8)
/** For what is too small to look round. */
const bead = new SphereGeometry(1, 6, 5)
const leg = new CylinderGeometry(1.3, 1.3, 10, 6)
const cone = new ConeGeometry(1, 1, 8)
const ring = new TorusGeometry(1, 0.22, 6, 14)

const COMB = 0xe61e1e
/** From the brow back: y, z and size. */
const COMB_TEETH = [
  [20, 61, 4],
  [15, 65, 5.2],
  [9, 65.5, 5],
  [3.5, 61.5, 4.2],
] as const
const BEAK = 0xe8b84b
const LEGS = 0xe0b020
const EYES = 0x161616

type Triple = [number, number, number]
const egg = (color: number, at: Triple, scale: Triple, turn?: Triple): Part => ({
  shape: Math.min(...scale) > 4 ? ball : bead,
  color,
  at,
  scale,
  turn,
  // Softer shades than those of boxes.
  light: 1.15,
})
const hex = (color: string) => Number.parseInt(color.slice(1), 16)

/** What its feathers are: white ones have shades, others are wholly of the player's colour. */
function tonesOf(color: string) {
  const isWhite = color.toLowerCase() === '#ffffff'
  const tone = (white: number) => (isWhite ? white : hex(color))
  return {
    body: tone(0xffffff),
    breast: tone(0xf2f2f2),
    wings: tone(0xeaeaea),
    tail: [tone(0xf5f5f5), tone(0xe2e2e2)] as const,
    scarf: isWhite ? 0xffffff : hex(mix(color, '#000000', 0.18)),
  }
}

const sides = [-1, 1] as const

/** A hen as high as a tile is wide, looking ahead to +y, its feet at 0. */
export function chickenBody(color: string) {
  const { body, breast, wings, tail, scarf } = tonesOf(color)
  return melt([
    egg(body, [0, -1, 26], [19, 20, 17]),
    egg(breast, [0, 9, 27], [15, 13, 15]),
    egg(breast, [0, 10, 40], [11.5, 10.5, 10]),
    egg(body, [0, 12, 51], [12, 12, 12]),
    // The saddle, from which the tail rises.
    egg(wings, [0, -14, 33], [12, 10, 9], [0.5, 0, 0]),
    ...[-0.62, -0.21, 0.21, 0.62].map((turn, n) =>
      egg(
        tail[(n + 1) % 2]!,
        [19 * Math.sin(turn), -23 + 2 * Math.abs(turn), 33 + 13 * Math.cos(turn)],
        [4.6, 3, 14],
        [0.42, turn, 0],
      ),
    ),
    ...[-1.15, 1.15].map(turn =>
      egg(tail[1], [15 * Math.sin(turn), -20, 32 + 8 * Math.cos(turn)], [4, 3, 10], [0.4, turn, 0]),
    ),
    ...sides.flatMap(side => [
      egg(EYES, [side * 10, 17, 53], [2.4, 2.6, 3.4]),
      egg(0xffffff, [side * 11.6, 18.6, 54.6], [0.9, 1, 1.1]),
      egg(COMB, [side * 2.6, 22, 43], [2.6, 2.6, 4.4]),
      { shape: leg, color: LEGS, at: [side * 7, 0, 6], turn: [Math.PI / 2, 0, 0] } as Part,
      ...[-0.5, 0, 0.5].map(turn =>
        egg(LEGS, [side * 7 + 4 * Math.sin(turn), 4 * Math.cos(turn), 1.4], [1.5, 5, 1.4], [0, 0, -turn]),
      ),
    ]),
    ...COMB_TEETH.map(([y, z, r]) => egg(COMB, [0, y, z], [0.72 * r, r, 1.3 * r])),
    { shape: cone, color: BEAK, at: [0, 27, 50], scale: [4.4, 9, 4] },
    // The scarf says whose it is, from behind too.
    { shape: ring, color: scarf, at: [0, 10.5, 42], scale: [11.4, 10.6, 13], turn: [-0.12, 0, 0] },
    egg(scarf, [0, 22, 40], [3.2, 2.6, 2.8]),
    ...sides.map(side => egg(scarf, [side * 3.2, 22.4, 35.5], [1.9, 1, 4.8], [0, side * 0.4, 0])),
  ])
}

/** One wing; it hangs on its upper edge, on the right side of the body. */
export function chickenWing(color: string, side: number) {
  const { wings, tail } = tonesOf(color)
  return melt([
    egg(wings, [side * 2, -2, -8], [4.6, 14, 10]),
    egg(tail[1], [side * 3.6, -7, -11], [3.4, 11, 6], [-0.25, 0, 0]),
  ])
}
