/** Part of the card's width beyond which letting go throws it. */
export const SWIPE_POSITION_THRESHOLD = 0.35
/** Pixels a millisecond over the whole drag: a faster one throws the card, however short it is. */
export const SWIPE_VELOCITY_THRESHOLD = 0.5
/** Pixels sideways after which a drag is a swipe. */
const SWIPE = 10

export const isSwipe = (dx: number, dy: number) => Math.abs(dx) > SWIPE && Math.abs(dx) >= Math.abs(dy)

export const isThrown = (dx: number, ms: number, width: number) =>
  Math.abs(dx) > SWIPE_POSITION_THRESHOLD * width || Math.abs(dx) / Math.max(1, ms) > SWIPE_VELOCITY_THRESHOLD

/** Of the badge that says what letting go would mean, 0 to 1. */
export const badgeOpacity = (dx: number) => Math.min(1, Math.max(0, (Math.abs(dx) - 20) / 80))
