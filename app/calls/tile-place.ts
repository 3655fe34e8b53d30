import type { Place } from '#core/calls/own-place.ts'

export {
  inside,
  nearSide,
  type Place,
  restingPlace,
  storedPlace,
  storePlace,
} from '#core/calls/own-place.ts'

/** Pixels. */
export const TILE = { width: 180, height: 110 }
/** It is seen at least so far from the edges of the screen. */
const MARGIN = 8

/** The tile's place farthest to the right and down in a window of that size. */
export const lastPlace = (width: number, height: number): Place => ({
  x: Math.max(0, width - TILE.width),
  y: Math.max(0, height - TILE.height),
})

/**
 * Where it is seen: below the phone's clock, which takes `top` pixels. Its place itself reaches into the corners: the
 * site's calls keep theirs in the same record.
 */
export const seenPlace = ({ x, y }: Place, last: Place, top: number): Place => ({
  x: Math.max(MARGIN, Math.min(x, last.x - MARGIN)),
  y: Math.max(MARGIN, top, Math.min(y, last.y - MARGIN)),
})
