import { picker } from '../portraits/looks.ts'

/** Pixels of a tile. */
const SIZE = 256
/** The plan counts in tiles of this zoom level: one is some six miles wide. */
const LEVEL = 12
/** The streets lie askew, as in the sample people's town. */
const TURN = (29 * Math.PI) / 180
const [COS, SIN] = [Math.cos(TURN), Math.sin(TURN)]

const colours = {
  day: { ground: '#eeeae2', park: '#cfe3c4', street: '#fff', avenue: '#fbe6b8', water: '#b5d6e6' },
  night: { ground: '#3b2536', park: '#2d3a35', street: '#54394d', avenue: '#8d6a4c', water: '#24344f' },
}

type Point = [x: number, y: number]

/** How far the middle of the river that belongs to `n` lies across the streets, at `u` along them. */
const RIVERS_APART = 7
const river = (n: number, u: number) =>
  n * RIVERS_APART + 0.5 * Math.sin(u * 0.8 + n) + 0.08 * Math.sin(u * 2.7)

/**
 * A town that never ends: streets, parks and rivers, the same at every start. Whatever a zoom level shows, the next
 * one shows, too, with more streets between.
 */
export function drawTile(
  zoom: number,
  column: number,
  row: number,
  light: keyof typeof colours = 'day',
): string {
  const { ground, park, street, avenue, water } = colours[light]
  const scale = 2 ** (LEVEL - zoom)
  const [left, top] = [column * scale, row * scale]
  const pixels = SIZE / scale
  const alongOf = ([x, y]: Point): Point => [x * COS + y * SIN, y * COS - x * SIN]
  const at = (u: number, v: number) =>
    `${((u * COS - v * SIN - left) * pixels).toFixed(1)} ${((u * SIN + v * COS - top) * pixels).toFixed(1)}`

  const corners = [0, 1].flatMap(x => [0, 1].map(y => alongOf([left + x * scale, top + y * scale])))
  const ends = (axis: 0 | 1) => {
    const values = corners.map(corner => corner[axis])
    return [Math.min(...values), Math.max(...values)] as const
  }
  const [u0, u1] = ends(0)
  const [v0, v1] = ends(1)
  const drawn: string[] = []

  // Parks fill blocks between two large streets.
  const block = 1 / 8
  if (zoom >= LEVEL - 2)
    for (let i = Math.floor(u0 / block); i * block < u1; i++)
      for (let j = Math.floor(v0 / block); j * block < v1; j++) {
        const pick = picker(i * 7919 + j * 104729)
        if (!pick.chance(0.09)) continue
        const [a, b, c, d] = [i * block, (i + pick.number(1, 2)) * block, j * block, (j + 1) * block]
        drawn.push(`<path fill="${park}" d="M${at(a, c)}L${at(b, c)}L${at(b, d)}L${at(a, d)}z"/>`)
      }

  // Each level adds the streets half way between the earlier ones.
  const finest = zoom - LEVEL + 3
  for (let level = finest; level >= Math.max(0, finest - 4); level--) {
    const gap = 2 ** -level
    const width = [1, 2, 3.5, 5, 7][finest - level]!
    const lines: string[] = []
    const isNew = (n: number) => level === Math.max(0, finest - 4) || n % 2 !== 0
    for (let n = Math.ceil(u0 / gap); n * gap <= u1; n++)
      if (isNew(n)) lines.push(`M${at(n * gap, v0)}L${at(n * gap, v1)}`)
    for (let n = Math.ceil(v0 / gap); n * gap <= v1; n++)
      if (isNew(n)) lines.push(`M${at(u0, n * gap)}L${at(u1, n * gap)}`)
    const colour = finest - level > 2 ? avenue : street
    drawn.push(`<path stroke="${colour}" stroke-width="${width}" d="${lines.join('')}"/>`)
  }

  const shore = 0.3 * pixels
  // From afar, nobody would see them.
  if (shore >= 1)
    for (let n = Math.floor((v0 - 1) / RIVERS_APART); n * RIVERS_APART < v1 + 1; n++) {
      const bank = Array.from({ length: 33 }, (_, i) => {
        const u = u0 + ((u1 - u0) * (i - 2)) / 28
        return at(u, river(n, u))
      })
      drawn.push(`<path stroke="${water}" stroke-width="${shore.toFixed(1)}" d="M${bank.join('L')}"/>`)
    }
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${SIZE}" height="${SIZE}" viewBox="0 0 ${SIZE} ${SIZE}" fill="none"><path fill="${ground}" d="M0 0h${SIZE}v${SIZE}H0z"/>${drawn.join('')}</svg>`
}
