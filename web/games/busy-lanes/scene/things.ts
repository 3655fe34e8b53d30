/*
 * Builds the shapes of the road world, each melted from coloured boxes and sheets into one piece
 * that can be stamped many times. Places are relative to the middle of a lane or thing, with x
 * along the lane, y across it and z up from the road at 0. Flat decorations lie at z 0 and are
 * lifted to their layer by whoever places them, while the grass already carries its own height.
 */
import { mulberry32 } from '../../kit/random.ts'
import { boardWidth, TILE, zoom } from '../road.ts'
import { box, melt, type Part, sheet, type Triple } from './melt.ts'

const WIDTH = boardWidth * zoom
/** The board and a darker one on either side: the world looks wider than the place that is played in. */
const boards = (middle: number, side: number, lay: (color: number, x: number) => Part) =>
  [-1, 0, 1].map(n => lay(n ? side : middle, n * WIDTH))

/**
 * The meadow, the blossoms and the tree shadows are placed at 6.2 to 6.4 elsewhere, just above
 * this height. Raising the grass alone would bury them.
 */
const GRASS_HIGH = 6
/** Every other lane was mown the other way. */
export const grassLane = (way: number) =>
  melt(
    boards(way ? 0xb0ec4b : 0xbaf455, way ? 0x90be41 : 0x99c846, (color, x) =>
      sheet(color, [x, 0, GRASS_HIGH], WIDTH, TILE + 0.4),
    ),
  )
/** The edge of the grass towards a road before it. */
export const bank = () =>
  melt(
    boards(0xbaf455, 0x99c846, (color, x) =>
      box(color, [x, 1 - TILE / 2, GRASS_HIGH / 2], [WIDTH, 2, GRASS_HIGH]),
    ),
  )
export const roadLane = () =>
  melt(boards(0x454a59, 0x393d49, (color, x) => sheet(color, [x, 0, 0], WIDTH, TILE)))

/** Between two lanes of traffic. */
export const dashes = () =>
  melt(
    Array.from({ length: 51 }, (_, n) => {
      // 51 dashes, one to a tile, run from −25 to 25 tiles, with number 25 in the middle.
      const x = (n - 25) * TILE
      return sheet(Math.abs(x) > WIDTH / 2 ? 0x6f7486 : 0xa8adbd, [x, 0, 0], 36, 4)
    }),
  )

const FLOWERS = [0xffffff, 0xffe66d, 0xff9ecb, 0xffffff]
/** Blades and flowers of a lane of grass. */
export function meadow(seed: number) {
  // The seed fixes the whole meadow. Draws are taken in order, so one more or one fewer call to
  // `random` shifts everything that follows.
  const random = mulberry32(seed)
  return melt(
    Array.from({ length: 70 }, (_, n): Part => {
      const at: Triple = [3 * WIDTH * (random() - 0.5), (TILE - 12) * (random() - 0.5), 0]
      const isSide = Math.abs(at[0]) > WIDTH / 2
      // Every seventh piece may be a blossom, so 10 of the 70 at most; those that land beyond the
      // board turn into blades.
      const blossom = n % 7 === 0 && !isSide
      const size = blossom ? 5 + 2 * random() : 9 + 8 * random()
      const color = blossom ? FLOWERS[Math.floor(random() * FLOWERS.length)]! : isSide ? 0x86b438 : 0x9cda3c
      return sheet(color, at, size, blossom ? size : 4)
    }),
  )
}

const GLASS = 0x4d5461
const WHEEL = 0x333333
/**
 * Each wheel box is 66 across and passes under the whole vehicle, so one box shows as a wheel on
 * both sides. With its middle at 12 and a height of 24 it just touches the road.
 */
const wheels = (...places: number[]) => places.map(x => box(WHEEL, [x, 0, 12], [24, 66, 24]))
/** Front to −x. */
export const car = (color: number) =>
  melt([
    box(color, [0, 0, 24], [120, 60, 30]),
    box(0xcccccc, [12, 0, 51], [66, 48, 24]),
    box(GLASS, [-21.4, 0, 51], [1, 38, 15]),
    box(GLASS, [45.4, 0, 51], [1, 36, 13]),
    ...[-4, 28].map(x => box(GLASS, [x, 0, 51], [24, 49, 14])),
    ...[-21, 21].flatMap(y => [
      box(0xfff3b0, [-60.4, y, 27], [1, 11, 8]),
      box(0xff4a3d, [60.4, y, 27], [1, 11, 8]),
    ]),
    ...wheels(-36, 36),
  ])
/**
 * Front to −x, as with the car. The cab's front is at −105; the windscreen, 1 thick around −105.4,
 * sticks out by 0.9 and so isn't swallowed by the cab.
 */
export const truck = (color: number) =>
  melt([
    box(0xb4c6fc, [0, 0, 20], [200, 50, 10]),
    box(0xb4c6fc, [30, 0, 60], [150, 70, 80]),
    box(color, [-80, 0, 40], [50, 60, 60]),
    box(GLASS, [-105.4, 0, 50], [1, 48, 22]),
    box(GLASS, [-84, 0, 50], [28, 61, 20]),
    ...[-20, 20].map(y => box(0xfff3b0, [-105.4, y, 22], [1, 11, 8])),
    ...wheels(-76, -20, 60),
  ])

/**
 * The crown's middle rises with `height` while its size is `height * zoom`, so it sits exactly on
 * the 40 high trunk when `zoom` is 2.
 */
export const tree = (height: number) =>
  melt([box(0x4d2926, [0, 0, 20], [30, 30, 40]), box(0x7aa21d, [0, 0, 40 + height], [60, 60, height * zoom])])

/** A zebra's stripes across one lane. */
export const crossing = () => melt([-2, -1, 0, 1, 2].map(n => sheet(0xf4f6ff, [0, n * (TILE / 5), 0], 62, 9)))

/**
 * Seven blossoms wind outwards in a spiral. A turn of 2.4 radians, about 137 degrees, keeps
 * neighbours apart, and the reach along x grows from 16 for the first to about 29 for the last.
 * Two crossed sheets make the petals, with the yellow middle 0.2 above them.
 */
export const blossoms = () =>
  melt(
    Array.from({ length: 7 }, (_, n) => {
      const [x, y] = [32 * Math.cos(n * 2.4) * (0.5 + 0.07 * n), 30 * Math.sin(n * 2.4) * (0.5 + 0.07 * n)]
      const color = FLOWERS[n % FLOWERS.length]!
      return [
        sheet(color, [x, y, 0], 13, 4.6),
        sheet(color, [x, y, 0], 4.6, 13),
        sheet(0xffb02e, [x, y, 0.2], 4.6, 4.6),
      ]
    }).flat(),
  )
