import type { Point } from '../kit/effects.ts'
import { clampNum, ease, easeAngle, num, wholeNum } from '../kit/numbers.ts'
import { type Arena, distance, WORLD } from './arena.ts'
import { eliminate } from './crash.ts'
import { makeSnake, type Snake } from './snake.ts'
import { burst } from './sparks.ts'

/** Who is silent for so long isn't drawn any more; who is away for so long is out of the match. */
const SILENCE_MS = 3000
export const AWAY_MS = 20_000
const MOST_POINTS = 2000
/** Nobody moves so far between two messages: who is farther off is at the new place at once. */
const JUMP = 250

export type PeerKey = number | string
export type Look = (key: PeerKey, color: unknown) => Pick<Snake, 'name' | 'colorA'>

const idOf = (key: PeerKey) => `peer-${key}`
export const findPeer = ({ snakes }: Arena, key: PeerKey) => snakes.find(({ id }) => id === idOf(key))
const peersOf = ({ snakes }: Arena) => snakes.filter(({ isPeer }) => isPeer)

/** A colour that somebody sent, as far as it can be drawn with. */
export const readColor = (value: unknown) =>
  typeof value === 'string' && /^#[0-9a-f]{6}$/i.test(value) ? value : '#a78bfa'

/** Nothing for what isn't a place in the arena's plane. */
function readPoint(value: unknown): Point | undefined {
  if (!Array.isArray(value) || value.length < 2) return
  const [x, y] = [num(value[0], Number.NaN), num(value[1], Number.NaN)]
  if (Number.isNaN(x + y)) return
  return { x: clampNum(x, 0, WORLD), y: clampNum(y, 0, WORLD) }
}

/** What somebody tells of their own snake, a dozen times a second. `look` says how a new one appears. */
export function handleSnakeState(
  arena: Arena,
  key: PeerKey,
  message: Record<string, unknown> | null,
  look: Look,
) {
  const { segments = [], length, score, alive, color } = message ?? {}
  const head = readPoint(message?.head)
  const angle = num(message?.angle, Number.NaN)
  if (!head || Number.isNaN(angle) || !Array.isArray(segments) || segments.length > MOST_POINTS) return

  let snake = findPeer(arena, key)
  if (!snake) {
    snake = makeSnake({ ...look(key, color), id: idOf(key), at: head, angle, kind: 'isPeer' })
    arena.snakes.push(snake)
  }
  snake.netTarget = { head, angle, segments: segments.flatMap(point => readPoint(point) ?? []) }
  snake.length = wholeNum(length, 0, MOST_POINTS) || snake.length
  snake.maxLength = Math.max(snake.maxLength, snake.length)
  if (score !== undefined) snake.score = wholeNum(score, 0, 999_999)
  if (snake.alive && !alive) burst(arena, snake.head, snake.colorA, { count: 26, speed: 140, life: 0.8 })
  // Also before the own start: who begins late hears it only once.
  if (!alive && !snake.deathRank && arena.mode === 'survival' && arena.phase !== 'over')
    eliminate(arena, snake)
  snake.alive = !!alive
  snake.hasLeft = false
  snake.lastPeerUpdate = arena.now()
}

function glide(from: Point, to: Point, share: number) {
  from.x = ease(from.x, to.x, share)
  from.y = ease(from.y, to.y, share)
}

/** Between two messages, remote snakes glide to where the last one saw them. `dt` in seconds. */
export function lerpPeers(arena: Arena, dt: number) {
  for (const snake of peersOf(arena)) {
    const { alive, netTarget: target, head, segments } = snake
    if (!alive || !target) continue
    // A body that swept over the arena would kill whom it touches.
    const share = distance(head, target.head) > JUMP ? 1 : 14 * dt
    glide(head, target.head, share)
    snake.angle = easeAngle(snake.angle, target.angle, share)
    segments.length = Math.min(segments.length, target.segments.length)
    target.segments.forEach((to, n) => {
      segments[n] ??= { ...to }
      glide(segments[n], to, share)
    })
  }
}

export function loseSilentPeers(arena: Arena) {
  for (const snake of peersOf(arena)) if (arena.now() - snake.lastPeerUpdate > SILENCE_MS) snake.alive = false
}

/** Somebody's connection is gone; without a key, everybody's. Who left for good doesn't count any more. */
export function markPeerDown(arena: Arena, key?: PeerKey, hasLeft = false) {
  for (const snake of peersOf(arena))
    if (key === undefined || snake.id === idOf(key)) Object.assign(snake, { alive: false, hasLeft })
}

/**
 * Whether a snake is still in the match: a hole in somebody's network decides nothing, neither here nor on their
 * phone.
 */
export const isIn = (arena: Arena, snake: Snake) =>
  snake.isPeer
    ? !snake.deathRank && !snake.hasLeft && arena.now() - snake.lastPeerUpdate < AWAY_MS
    : snake.alive

/** Whole numbers: the whole body goes out a dozen times a second. */
export function ownState({ head, angle, segments, length, score, alive, colorA }: Snake) {
  const at = ({ x, y }: Point) => [Math.round(x), Math.round(y)]
  return {
    head: at(head),
    angle: Math.round(100 * angle) / 100,
    segments: segments.map(at),
    length,
    score,
    alive,
    color: colorA,
  }
}
