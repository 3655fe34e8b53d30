/** How far the tray stands out over the map. */
export type TraySnap = 'collapsed' | 'peeking' | 'expanded'

/** Pixels that can be seen of it. */
export const PEEKING = 220
export const COLLAPSED = 44
/** Part of its room that it takes at most. */
const EXPANDED = 0.85
/** Pixels. */
const LEAST = 300
const HEAD = 56
const LEAST_LIST = 100
/** Pixels a millisecond. */
const FLICK = 0.4

/** Height of the whole tray in a room of that height. It never reaches out of it, so its handle stays in reach. */
export const trayHeight = (room: number): number =>
  Math.min(Math.max(LEAST, Math.floor(room * EXPANDED)), Math.floor(room))

export const listHeight = (height: number): number => Math.max(LEAST_LIST, height - HEAD)

/** Pixels that the tray of that height is moved down. */
export const offsetOf = (snap: TraySnap, height: number): number =>
  snap === 'expanded' ? 0 : Math.max(0, height - (snap === 'peeking' ? PEEKING : COLLAPSED))

/** Where the tray goes that was dragged `way` pixels down in so many milliseconds. */
export function snapAfter(snap: TraySnap, way: number, ms: number, height: number): TraySnap {
  const speed = way / Math.max(ms, 1)
  if (speed < -FLICK) return 'expanded'
  if (speed > FLICK) return snap === 'expanded' ? 'peeking' : 'collapsed'
  const at = offsetOf(snap, height) + way
  const distance = (other: TraySnap) => Math.abs(offsetOf(other, height) - at)
  return (['expanded', 'peeking', 'collapsed'] as const).reduce((best, other) =>
    distance(other) < distance(best) ? other : best,
  )
}
