import type { Point } from '../kit/effects.ts'
import { makeRng } from '../kit/random.ts'
import { type Arena, type Food, zoneOf } from './arena.ts'

/** Orbs at the start, and the level that play alone refills to. */
export const FOOD_COUNT = 90
const MOST_ITEMS = 198
/** Orbs lie so far inside the zone. */
const INSET = 60
export const FOOD_COLORS = ['#ec1380', '#facc15', '#22d3ee', '#a3e635', '#a78bfa', '#fb923c']

/** The order of the draws is the same on every phone, and a big orb draws no radius. */
function drawOrb(arena: Arena, rng: () => number): Food {
  const { min, max } = zoneOf(arena)
  const place = () => min + INSET + rng() * (max - min - 2 * INSET)
  const [x, y] = [place(), place()]
  const isBig = rng() < 0.1
  const r = isBig ? 9.5 : 4 + 2 * rng()
  const color = FOOD_COLORS[Math.floor(FOOD_COLORS.length * rng())]!
  return { x, y, r, v: isBig ? 3 : 1, color, phase: 2 * Math.PI * rng() }
}

export function spawnFood(arena: Arena, count: number) {
  for (let n = 0; n < count; n++) arena.food.push(drawOrb(arena, arena.foodRng))
}
/** After something is gone that only this player had. */
export function refill(arena: Arena) {
  if (arena.food.length < FOOD_COUNT) spawnFood(arena, 1)
}

/** An orb of the shared sequence: seed, number and zone alone decide what and where it is. */
const orbAt = (arena: Arena, seq: number): Food => ({
  ...drawOrb(arena, makeRng(`${arena.foodSeedBase}:orb:${seq}`)),
  seq,
})
export function revealNextOrb(arena: Arena) {
  arena.food.push(orbAt(arena, arena.nextOrbSeq++))
}
export function layOutShared(arena: Arena, seed: string) {
  arena.foodSeedBase = seed
  arena.nextOrbSeq = 0
  for (let n = 0; n < FOOD_COUNT; n++) revealNextOrb(arena)
}
/** Somebody else ate an orb. Who ate the same one has revealed its successor already. */
export function handleFoodEat(arena: Arena, seq: number) {
  const at = arena.food.findIndex(item => item.seq === seq)
  if (at < 0) return
  arena.food.splice(at, 1)
  revealNextOrb(arena)
}

/** What boosting and crashes leave. Others never see it, so it draws nothing from the shared numbers. */
export function dropPellet(arena: Arena, { x, y }: Point, color: string, v = 1) {
  const { food, random } = arena
  const jitter = () => 10 * random() - 5
  const [dx, dy] = [jitter(), jitter()]
  food.push({ x: x + dx, y: y + dy, r: v > 1 ? 8 : 4, v, color, phase: 2 * Math.PI * random() })
  if (food.length <= MOST_ITEMS) return
  // The others still have the orbs of a match.
  const oldest = arena.isMp ? food.findIndex(({ seq }) => seq === undefined) : 0
  food.splice(oldest, 1)
}
