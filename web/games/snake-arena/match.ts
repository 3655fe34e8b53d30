import { clamp } from '../kit/numbers.ts'
import { makeRng } from '../kit/random.ts'
import { type Arena, headingTo, MIDDLE, type Mode, middle } from './arena.ts'
import { spawnBots } from './bot.ts'
import { FOOD_COUNT, layOutShared, spawnFood } from './food.ts'
import { AWAY_MS, isIn } from './peers.ts'
import { makeSnake, type Snake } from './snake.ts'

/** Seconds. Survival mostly ends earlier. */
const DURATION: Record<Mode, number> = { rush: 60, survival: 180 }
/** Survival never ends sooner: remote snakes need a moment to show up. */
const LEAST_SEC = 5

/** Players of a room by their place in its list; the first colour is everybody's own outside rooms. */
const PEER_COLORS = [
  '#4ade80',
  '#fbbf24',
  '#22d3ee',
  '#a78bfa',
  '#fb923c',
  '#60a5fa',
  '#f472b6',
  '#a3e635',
] as const
export const colorAt = (place: number) => PEER_COLORS[Math.max(0, place) % PEER_COLORS.length]!

export interface Plan {
  mode: Mode
  /** Equal seeds lay out equal orbs. */
  seed: string
  isMp?: boolean
  /** Place in the list of a room's players. */
  slot?: number
}

function empty(arena: Arena) {
  Object.assign(arena, { snakes: [], food: [], particles: [], texts: [], flowers: [] })
  Object.assign(arena, { host: null, shake: 0, combo: 0 })
  arena.input.angle = null
}

/** In a room all start on a ring and look at its middle. */
function ownSnake(slot?: number): Snake {
  const own = { id: 'host', name: 'You', kind: 'isHost' } as const
  if (slot === undefined)
    return makeSnake({
      ...own,
      colorA: colorAt(0),
      colorB: '#15803d',
      at: { x: MIDDLE, y: MIDDLE + 120 },
      angle: -Math.PI / 2,
    })
  const around = (2 * Math.PI * Math.max(0, slot)) / PEER_COLORS.length
  const at = { x: MIDDLE + 540 * Math.cos(around), y: MIDDLE + 540 * Math.sin(around) }
  return makeSnake({ ...own, colorA: colorAt(slot), at, angle: headingTo(at, middle) })
}

/** A new match, before its countdown. */
export function layOutMatch(arena: Arena, { mode, seed, isMp = false, slot }: Plan) {
  empty(arena)
  Object.assign(arena, { mode, isMp, phase: 'countdown', zoneHalf: MIDDLE, deathOrder: 0 })
  arena.foodRng = makeRng(seed)
  if (isMp) layOutShared(arena, seed)
  else spawnFood(arena, FOOD_COUNT)
  arena.host = ownSnake(slot)
  arena.snakes.push(arena.host)
  if (!isMp) spawnBots(arena, 5)
}

/** Bots among themselves behind the start screen. Nothing dies, and the zone stays as the last match left it. */
export function startDemo(arena: Arena) {
  empty(arena)
  Object.assign(arena, { phase: 'lobby', isMp: false })
  spawnFood(arena, FOOD_COUNT)
  spawnBots(arena, 4)
  arena.startedAt = Number.POSITIVE_INFINITY
}

export function beginPlay(arena: Arena) {
  arena.phase = 'playing'
  arena.startedAt = arena.now()
}

const elapsed = (arena: Arena) => (arena.now() - arena.startedAt) / 1000

/** Whole seconds, as they are shown. */
export const timeLeft = (arena: Arena) =>
  arena.phase === 'playing'
    ? clamp(Math.ceil(DURATION[arena.mode] - elapsed(arena)), 0, DURATION[arena.mode])
    : DURATION[arena.mode]

/** Who still plays. */
export const inMatch = (arena: Arena) => arena.snakes.filter(snake => isIn(arena, snake))

/** `members`: of a room, the own player included. Who has not shown up yet may still be loading. */
export function isDecided(arena: Arena, members = 1): boolean {
  if (timeLeft(arena) === 0) return true
  if (arena.mode !== 'survival' || elapsed(arena) <= LEAST_SEC) return false
  const isAwaiting = elapsed(arena) * 1000 < AWAY_MS && arena.snakes.length < members
  return !isAwaiting && inMatch(arena).length <= 1
}

/** Above every place among those who are out. */
const IN = 1000

/** The best first; equal ones keep the order of the list, so that the player wins a tie. */
export function ranked(arena: Arena): Snake[] {
  const lasted = (snake: Snake) => (isIn(arena, snake) ? IN + snake.length : (snake.deathRank ?? 0))
  const worth = arena.mode === 'rush' ? (snake: Snake) => snake.score : lasted
  return [...arena.snakes].sort((a, b) => worth(b) - worth(a))
}
