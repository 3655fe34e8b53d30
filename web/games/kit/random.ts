/** Hash of a seed text, the same on every device: a signed 32-bit number. */
export function hashSeed(text: string): number {
  let hash = 0
  for (let i = 0; i < text.length; i++) hash = (Math.imul(31, hash) + text.charCodeAt(i)) | 0
  return hash
}

/** Numbers from 0 up to 1, the same sequence for the same state. */
export function mulberry32(state: number): () => number {
  let a = state | 0
  return () => {
    a = (a + 0x6d2b79f5) | 0
    let t = Math.imul(a ^ (a >>> 15), a | 1)
    t = (t + Math.imul(t ^ (t >>> 7), t | 61)) ^ t
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296
  }
}

/** The generator of a seed text. `spare` takes the place of a hash of 0; each game has its own. */
export const makeRng = (seed: string, spare = 12345) => mulberry32(hashSeed(seed) || spare)
