const BAR = 2
const GAP = 1
/** Of the surface's height, to each side of the middle. */
const REACH = 0.42
const LEAST = 2

export interface Bar {
  x: number
  y: number
  width: number
  height: number
}

/** The levels, 0 to 255 each, as bars that are mirrored about the middle. */
export function barsOf(levels: ArrayLike<number>, width: number, height: number): Bar[] {
  const count = Math.max(1, Math.floor(width / (BAR + GAP)))
  return Array.from({ length: count }, (_, i) => {
    const level = levels[Math.floor((i / count) * levels.length)] ?? 0
    const half = Math.max(LEAST, (level / 255) * height * REACH)
    return { x: i * (BAR + GAP), y: height / 2 - half, width: BAR, height: 2 * half }
  })
}
