import type { Point } from '../kit/effects.ts'
import type { Snake } from './snake.ts'

/** World units: one is a page pixel at zoom 1. The arena is a square, its y axis points down. */
export const WORLD = 1800
export const MIDDLE = WORLD / 2
/** Seconds of one step of the simulation. */
export const STEP = 1 / 60

export type Mode = 'rush' | 'survival'

export interface Food extends Point {
  r: number
  /** Points and length that it gives. */
  v: number
  color: string
  /** Offsets its pulse. */
  phase: number
  /** Place in the sequence of orbs that all players of a match share. */
  seq?: number
}

export interface Particle extends Point {
  vx: number
  vy: number
  life: number
  maxLife: number
  r: number
  color: string
}
export interface FloatingText extends Point {
  txt: string
  size: number
  color: string
  life: number
  maxLife: number
}

/** Opens where a streak went, and closes again. */
export interface Flower extends Point {
  color: string
  size: number
  /** Seconds. */
  life: number
}

/** What the page makes heard, felt and told of the own snake. */
export interface Happenings {
  ate(item: Food, streak: number): void
  /** Of the shared sequence: the others have to hear of it. */
  ateShared(seq: number): void
  boosted(): void
  crashed(): void
  respawned(): void
}

/** What the player's hands want; the last direction stays in force. */
export interface Input {
  angle: number | null
  /** A steering key is held: -1 to the left, 1 to the right. */
  turn: number
  boost: boolean
}

export interface Arena {
  phase: 'lobby' | 'countdown' | 'playing' | 'over'
  mode: Mode
  /** The own snake first, then bots, then remote ones in the order of their first message. */
  snakes: Snake[]
  host: Snake | null
  food: Food[]
  particles: Particle[]
  texts: FloatingText[]
  flowers: Flower[]
  /** 0 to 1. */
  shake: number
  /** Clock time in which play began. */
  startedAt: number
  /** Half side of the playable zone. */
  zoneHalf: number
  /** Eliminations so far. */
  deathOrder: number
  /** Eating streak of the own snake, and the clock time in which it lapses. */
  combo: number
  comboExpire: number
  input: Input
  /** A duel or a room: orbs come from a sequence that everybody computes alike. */
  isMp: boolean
  foodSeedBase: string
  nextOrbSeq: number
  foodRng: () => number
  /** For all that isn't shared. */
  random: () => number
  /** Milliseconds. */
  now: () => number
  happens: Partial<Happenings>
}

export const makeArena = (
  happens: Partial<Happenings> = {},
  random = Math.random,
  now = () => performance.now(),
): Arena => ({
  phase: 'lobby',
  mode: 'rush',
  snakes: [],
  host: null,
  food: [],
  particles: [],
  texts: [],
  flowers: [],
  shake: 0,
  startedAt: 0,
  zoneHalf: MIDDLE,
  deathOrder: 0,
  combo: 0,
  comboExpire: 0,
  input: { angle: null, turn: 0, boost: false },
  isMp: false,
  foodSeedBase: '',
  nextOrbSeq: 0,
  foodRng: random,
  random,
  now,
  happens,
})

/** The sides of the playable zone, the same on both axes. */
export const zoneOf = ({ zoneHalf }: Pick<Arena, 'zoneHalf'>) => ({
  min: MIDDLE - zoneHalf,
  max: MIDDLE + zoneHalf,
})

export const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y)
export const headingTo = (from: Point, to: Point) => Math.atan2(to.y - from.y, to.x - from.x)
export const middle: Readonly<Point> = { x: MIDDLE, y: MIDDLE }
