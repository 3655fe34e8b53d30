import { encode } from 'uqr'

/** A code that phones read, as an SVG path in a square of `size` units. Throws when the text doesn't fit into one. */
export function qrCode(text: string, border = 0): { size: number; path: string } {
  const { size, data } = encode(text, { ecc: 'M', border })
  const path = data.flatMap((row, y) => row.flatMap((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : [])))
  return { size, path: path.join('') }
}
