import type { Point } from '../kit/effects.ts'
import { clamp } from '../kit/numbers.ts'
import { mix } from '../kit/paint.ts'

export const START_LENGTH = 10
/** Body points for each unit of length. */
export const SEG_PER_LENGTH = 3
const BASE_RADIUS = 9

export interface Snake {
  /** `host` is the own one. */
  id: string
  name: string
  colorA: string
  /** Eleven colours from head to tail. */
  ramp: string[]
  head: Point
  angle: number
  /** The heading that it turns to. */
  targetAngle: number
  /** From the head to the tip of the tail. */
  segments: Point[]
  length: number
  maxLength: number
  score: number
  alive: boolean
  /** Clock time; infinite for who is out. */
  respawnAt: number
  /** 1 for the first who was out. */
  deathRank?: number
  isHost: boolean
  isPeer: boolean
  isBot: boolean
  invulnerableUntil: number
  boosting: boolean
  /** Seconds of boosting that are not paid for yet. */
  boostDrain: number
  /** Seconds until a bot decides anew. */
  botThink: number
  /** Of remote snakes: clock time of the last message, what it said, and whether they left for good. */
  lastPeerUpdate: number
  netTarget?: { head: Point; angle: number; segments: Point[] }
  hasLeft?: boolean
}

/** Colours from head to tail; a tail without one of its own is darker. */
export const buildRamp = (head: string, tail = mix(head, '#000000', 0.45)) =>
  Array.from({ length: 11 }, (_, n) => mix(head, tail, n / 10))

/** A short body on a straight line behind the head; it grows to its full length as the snake moves. */
export const straightBody = ({ x, y }: Point, angle: number): Point[] =>
  Array.from({ length: 10 }, (_, n) => ({ x: x - 5 * n * Math.cos(angle), y: y - 5 * n * Math.sin(angle) }))

interface Made {
  id: string
  name: string
  colorA: string
  colorB?: string
  at: Point
  angle?: number
  kind: 'isHost' | 'isPeer' | 'isBot'
}

export const makeSnake = ({ id, name, colorA, colorB, at, angle = 0, kind }: Made): Snake => ({
  id,
  name,
  colorA,
  ramp: buildRamp(colorA, colorB),
  head: { ...at },
  angle,
  targetAngle: angle,
  segments: straightBody(at, angle),
  length: START_LENGTH,
  maxLength: START_LENGTH,
  score: 0,
  alive: true,
  respawnAt: 0,
  isHost: false,
  isPeer: false,
  isBot: false,
  [kind]: true,
  invulnerableUntil: 0,
  boosting: false,
  boostDrain: 0,
  botThink: 0,
  lastPeerUpdate: 0,
})

/** Long snakes are thicker. */
export const snakeRadius = ({ length }: Pick<Snake, 'length'>) =>
  BASE_RADIUS * clamp(1 + (length - START_LENGTH) / 180, 1, 1.7)
