import { clamp } from '../kit/numbers.ts'
import { sin } from './trig.ts'

/** The field, in units of its own. */
export const W = 1000
export const H = 600

export interface Crater {
  x: number
  y: number
  r: number
}
export interface Terrain {
  /** A cell for each unit, row by row: 1 is solid. */
  mask: Uint8Array
  /** Where the ground began before anything was fired, also beyond the field's sides. */
  surface: (x: number) => number
  /** What has been carved out of it, for its picture. */
  craters: Crater[]
}

/** Long hills with two finer ripples; the generator's first three numbers make them. */
export function buildTerrain(random: () => number): Terrain {
  const [o1, o2, o3] = [1000 * random(), 1000 * random(), 1000 * random()]
  const surface = (x: number) =>
    0.68 * H + 64 * sin((x + o1) * 0.006) + 30 * sin((x + o2) * 0.018) + 12 * sin((x + o3) * 0.05)
  const mask = new Uint8Array(W * H)
  for (let x = 0; x < W; x++) {
    const top = clamp(Math.floor(Math.fround(surface(x))), 60, H - 30)
    for (let y = top; y < H; y++) mask[y * W + x] = 1
  }
  return { mask, surface, craters: [] }
}

export function isTerrain({ mask }: Terrain, x: number, y: number): boolean {
  const column = Math.trunc(x)
  const row = Math.trunc(y)
  return column >= 0 && column < W && row >= 0 && row < H && mask[row * W + column] === 1
}

/** The first solid row from above; the field's height where there is none. */
export function topOfColumn({ mask }: Terrain, x: number): number {
  const column = Math.trunc(x)
  if (column < 0 || column >= W) return H
  for (let row = 0; row < H; row++) if (mask[row * W + column]) return row
  return H
}

/** What is left hanging above stays where it is. */
export function carveCrater({ mask, craters }: Terrain, cx: number, cy: number, r: number) {
  const bottom = Math.min(H - 1, Math.ceil(cy + r))
  const right = Math.min(W - 1, Math.ceil(cx + r))
  for (let y = Math.max(0, Math.floor(cy - r)); y <= bottom; y++)
    for (let x = Math.max(0, Math.floor(cx - r)); x <= right; x++)
      if ((x - cx) ** 2 + (y - cy) ** 2 <= r * r) mask[y * W + x] = 0
  craters.push({ x: cx, y: cy, r })
}
