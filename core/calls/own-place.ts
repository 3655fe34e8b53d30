import { callKeys } from '#core/storage/calls.ts'

/** Closer than this to a side of the window, a call's tile or bubble clings to it. Pixels. */
const NEAR = 24

/** The top left corner of what shows a call in small, in pixels of the window. */
export interface Place {
  x: number
  y: number
}

const within = (value: number, max: number) => Math.min(Math.max(value, 0), max)
/** `last`: the place farthest to the right and down. */
export const inside = ({ x, y }: Place, last: Place): Place => ({
  x: within(x, last.x),
  y: within(y, last.y),
})

export const nearSide = (x: number, last: Place): 'left' | 'right' | undefined =>
  x < NEAR ? 'left' : x > last.x - NEAR ? 'right' : undefined

/** Where it comes to rest when it was dropped there. */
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
