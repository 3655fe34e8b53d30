/** Seconds. */
export const STEP = 1 / 60
/** Length of a sprint and of a duel, in seconds. */
export const MATCH_SEC = 60

// Lengths are world units, speeds world units a second; places across the road are half-widths of it: 0 is its middle,
// -1 and 1 are its edges.
export const SEG_LEN = 200
export const ROAD_W = 2000
export const LANES = 3
/** From one lane's middle to the next. */
export const LANE_GAP = 0.62
/** Segments. */
export const DRAW_DIST = 160

/** One segment a step. */
export const MAX_SPEED = SEG_LEN * 60
export const NITRO_FACTOR = 1.32
export const ACCEL = MAX_SPEED / 5
export const BRAKE_DECEL = MAX_SPEED / 2
export const OFFROAD_MAX = MAX_SPEED * 0.35
export const OFFROAD_DECEL = MAX_SPEED / 1.5
/** How hard a curve pushes outwards. */
export const CENTRIFUGAL = 0.32

export const CRASH_INVULN_MS = 1600
/** Of 100, a second. */
export const NITRO_DRAIN = 38
export const NITRO_REGEN = 13

export const METERS_PER_UNIT = 1 / 55
export const NEAR_MISS_BONUS = 25
export const NEAR_MISS_CHAIN_MS = 3000
export const NEAR_MISS_MAX_MULT = 5

export const TRAFFIC_COUNT = 28
export const ENDLESS_LIVES = 3
/** The longer a run, the faster everybody: this much more at its full intensity. */
export const RAMP_MAX_SPEED_GAIN = 0.18
export const RAMP_SPRINT_SEC = 55
export const RAMP_ENDLESS_M = 2500
export const ENDLESS_CAR_EVERY_M = 700
