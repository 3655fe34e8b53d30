import { mulberry32 } from '#web/games/kit/random.ts'

export type Noise = (x: number, y: number) => number

const smooth = (t: number) => t * t * (3 - 2 * t)

/** Soft noise from 0 to 1, the same for the same seed. */
export function makeNoise(seed: number): Noise {
  const random = mulberry32(seed)
  const lattice = Float32Array.from({ length: 65536 }, random)
  const at = (x: number, y: number) => lattice[(x & 255) | ((y & 255) << 8)]!
  return (x, y) => {
    const [left, top] = [Math.floor(x), Math.floor(y)]
    const [across, down] = [smooth(x - left), smooth(y - top)]
    const upper = at(left, top) + (at(left + 1, top) - at(left, top)) * across
    const lower = at(left, top + 1) + (at(left + 1, top + 1) - at(left, top + 1)) * across
    return upper + (lower - upper) * down
  }
}

/** Several layers of it, each half as large and half as strong: clouds, ridges, patches of light. */
export function layered(noise: Noise, x: number, y: number, layers = 5): number {
  let [sum, strength, all] = [0, 1, 0]
  for (let n = 0; n < layers; n++) {
    sum += strength * noise(x * 2 ** n + 17 * n, y * 2 ** n + 31 * n)
    all += strength
    strength /= 2
  }
  return sum / all
}
