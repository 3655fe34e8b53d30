/** Rules of the card's drag. Distances in pixels, times in milliseconds, speeds in pixels a millisecond. */

/** The way sideways after which a touch is a drag. */
const LOCK = 10
/** Part of the card's width beyond which letting go throws it. */
export const FAR = 0.35
const FAST = 0.5
/** A fling's flight has this length, one by a key or a button the other. */
export const FLIGHT = { fling: 300, push: 350 } as const
/** The deck moves on shortly before the card is out of sight. */
export const LANDED = { fling: 280, push: 320 } as const
export const SPRING_BACK = 400

export const locksAxis = (dx: number, dy: number) => Math.abs(dx) >= Math.abs(dy) && Math.abs(dx) > LOCK
export const isFar = (dx: number, width: number) => Math.abs(dx) >= FAR * width

/** Speed is that of the whole gesture, so that a slow drag doesn't fly off for its last twitch. */
export const isThrown = (dx: number, duration: number, width: number) =>
  Math.abs(dx) > FAR * width || Math.abs(dx) / Math.max(1, duration) > FAST

export const stampStrength = (dx: number) => Math.min(1, Math.max(0, (Math.abs(dx) - 20) / 60))

/** Degrees. */
export const tilt = (dx: number) => dx * 0.03

/**
 * The curve of a flight that eases out and goes on as fast as the finger left the card, where that was faster than
 * the usual start.
 */
export function flightCurve(speed: number, way: number): string {
  const start = 0.2
  const steepness = Math.min(4, Math.max(1.6, (speed * FLIGHT.fling) / Math.max(1, way)))
  return `cubic-bezier(${start}, ${Math.min(1, start * steepness).toFixed(3)}, 0.58, 1)`
}
