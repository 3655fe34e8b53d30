// Seconds, page pixels, and chances of one event, unless a name says otherwise.

export const DURATIONS = [60, 90, 120] as const
/** Both sides of a match hunt for this long. */
export const MP_DURATION = 90

/** Several fingers can't fire a burst. */
export const SHOT_COOLDOWN_MS = 130
export const HIT_FORGIVENESS = 14
export const NEAR_MISS_EXTRA = 34
/** A miss startles whoever flies so near. */
export const STARTLE_RADIUS = 90
export const FLUTTER_SECS = 0.9
export const SHAKE_SECS = 0.3

export const GOLDEN_HOUR_SECS = 10

export const FORMATION_SIZE = 5
export const FORMATION_BONUS = 500
export const FORMATION_COOLDOWN = 14
export const FORMATION_CHANCE = 0.18

export const POWERUP_DROP_CHANCE = 0.15
export const POWERUP_FALL_SPEED = 50
export const POWERUP_SIZE = 16
export const POWERUP_LIFETIME = 5

export const HAWK_HP = 3
/** Share of the match after which it comes. */
export const HAWK_SPAWN_PROGRESS = 0.67

export const WIND_INTERVAL = [15, 22] as const
export const WIND_DURATION = 3.5
/** Pixels a second. */
export const WIND_FORCE = 90

/** Points, pixels a second, height of its waves, size of its body, and how often of a hundred it comes. */
interface DuckKind {
  readonly pts: number
  readonly speed: readonly [slowest: number, fastest: number]
  readonly bob: number
  readonly size: number
  readonly weight: number
}
export type DuckType = 'mallard' | 'teal' | 'lovebird' | 'golden' | 'hawk'
/** In this order one is drawn by weight. */
export const DUCK_TYPES: Readonly<Record<DuckType, DuckKind>> = {
  mallard: { pts: 100, speed: [120, 170], bob: 14, size: 19, weight: 55 },
  teal: { pts: 150, speed: [210, 270], bob: 22, size: 15, weight: 25 },
  lovebird: { pts: -200, speed: [100, 140], bob: 10, size: 17, weight: 12 },
  golden: { pts: 400, speed: [250, 320], bob: 46, size: 15, weight: 8 },
  hawk: { pts: 1000, speed: [160, 210], bob: 8, size: 28, weight: 0 },
}

export const DUCK_COLORS: Readonly<Record<DuckType, Record<'body' | 'head' | 'beak' | 'wing', string>>> = {
  mallard: { body: '#8a6240', head: '#2e7d4f', beak: '#f5a623', wing: '#6e4c30' },
  teal: { body: '#5c7d9b', head: '#27496d', beak: '#f5a623', wing: '#46627d' },
  lovebird: { body: '#f9a8d4', head: '#ec1380', beak: '#f5a623', wing: '#f472b6' },
  golden: { body: '#fbbf24', head: '#d97706', beak: '#7c3415', wing: '#f59e0b' },
  hawk: { body: '#4a3728', head: '#2c1f14', beak: '#d97706', wing: '#3d2b1e' },
}

export const POWERUP_TYPES = {
  scatter: { label: 'SCATTER', color: '#f97316', shots: 3 },
  slowmo: { label: 'SLOW-MO', color: '#60a5fa', duration: 6 },
  frenzy: { label: '×3 FRENZY', color: '#ec1380', duration: 8 },
} as const
export type PowerupType = keyof typeof POWERUP_TYPES

/** Points a second, by seat. */
export const BOT_SKILL = [
  { name: 'BOT 1', rate: 105 },
  { name: 'BOT 2', rate: 88 },
  { name: 'BOT 3', rate: 132 },
] as const
