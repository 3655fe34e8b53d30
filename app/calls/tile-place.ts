import { callKeys } from '#core/storage/calls.ts'

/** Pixels. */
export const TILE = { width: 180, height: 110 }
/** It is seen at least so far from the edges of the screen. */
const MARGIN = 8
/** Closer than this to a side of the screen, a tile clings to it. */
const NEAR = 24

/** The tile's top left corner, in pixels of the window. */
export interface Place {
  x: number
  y: number
}

/** The place farthest to the right and down in a window of that size. */
export const lastPlace = (width: number, height: number): Place => ({
  x: Math.max(0, width - TILE.width),
  y: Math.max(0, height - TILE.height),
})

const within = (value: number, max: number) => Math.min(Math.max(value, 0), max)
export const inside = ({ x, y }: Place, last: Place): Place => ({
  x: within(x, last.x),
  y: within(y, last.y),
})

/** Where it is seen. Its place itself reaches into the corners: the site's calls keep theirs in the same record. */
export const seenPlace = ({ x, y }: Place, last: Place): Place => ({
  x: Math.max(MARGIN, Math.min(x, last.x - MARGIN)),
  y: Math.max(MARGIN, Math.min(y, last.y - MARGIN)),
})

export const nearSide = (x: number, last: Place): 'left' | 'right' | undefined =>
  x < NEAR ? 'left' : x > last.x - NEAR ? 'right' : undefined

/** Where a tile comes to rest that was dropped there. */
export function restingPlace({ x, y }: Place, last: Place): Place {
  const side = nearSide(x, last)
  return inside({ x: side ? (side === 'left' ? 0 : last.x) : x, y }, last)
}

/** Nothing when it isn't on this screen: the phone may have been turned, or the record is somebody else's. */
export function storedPlace(last: Place): Place | undefined {
  try {
    const { x, y } = JSON.parse(localStorage.getItem(callKeys.tilePlace) ?? '{}')
    const isThere = (value: unknown, max: number) => typeof value === 'number' && value >= 0 && value <= max
    if (isThere(x, last.x) && isThere(y, last.y)) return { x, y }
  } catch {}
}

export function storePlace(place: Place) {
  try {
    localStorage.setItem(callKeys.tilePlace, JSON.stringify(place))
  } catch {}
}
