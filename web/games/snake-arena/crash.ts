import { type Arena, distance, zoneOf } from './arena.ts'
import { dropPellet } from './food.ts'
import { type Snake, snakeRadius } from './snake.ts'
import { burst, floatText } from './sparks.ts'

/** Nobody dies so soon after the start. */
const SPAWN_GRACE_MS = 1500
const RESPAWN_MS = 2000
/** Points of the own body behind the head that nobody runs into. */
const COLLISION_HEAD_SKIP = 16
/** Shorter snakes can't run into themselves. */
const SELF_LENGTH = 20

export function checkCollision(arena: Arena, snake: Snake) {
  const now = arena.now()
  if (now - arena.startedAt < SPAWN_GRACE_MS || now < snake.invulnerableUntil) return
  if (touchesBorder(arena, snake) || arena.snakes.some(other => runsInto(snake, other)))
    killSnake(arena, snake)
}

function touchesBorder(arena: Arena, snake: Snake) {
  const { min, max } = zoneOf(arena)
  const r = snakeRadius(snake)
  const { x, y } = snake.head
  return Math.min(x, y) < min + r || Math.max(x, y) > max - r
}

function runsInto(snake: Snake, other: Snake) {
  const r = snakeRadius(snake)
  if (other === snake)
    return (
      snake.length >= SELF_LENGTH &&
      snake.segments.length > SELF_LENGTH &&
      reaches(snake, snake, COLLISION_HEAD_SKIP, 1.4 * r)
    )
  return other.alive && reaches(snake, other, other.isPeer ? 2 : 0, 0.8 * r + snakeRadius(other))
}

/** Whether the head comes so near to a body, from one of its points on. */
function reaches({ head }: Snake, { segments }: Snake, from: number, near: number) {
  for (let at = from; at < segments.length; at += 2) if (distance(head, segments[at]!) < near) return true
  return false
}

/** Only the end of a match brings back who is out. */
export function eliminate(arena: Arena, snake: Snake) {
  snake.respawnAt = Number.POSITIVE_INFINITY
  snake.deathRank = ++arena.deathOrder
  const { x, y } = snake.head
  floatText(arena, { x, y: y - 24 }, `${snake.isHost ? 'YOU' : snake.name} OUT`, '#ef4444')
}

function killSnake(arena: Arena, snake: Snake) {
  snake.alive = false
  snake.boosting = false
  if (arena.mode === 'survival' && arena.phase === 'playing') eliminate(arena, snake)
  else snake.respawnAt = arena.now() + RESPAWN_MS
  burst(arena, snake.head, snake.colorA, { count: 28, speed: 160, life: 0.85 })
  for (let at = 0; at < snake.segments.length; at += 4)
    dropPellet(arena, snake.segments[at]!, snake.colorA, at % 12 ? 1 : 2)
  if (!snake.isHost) return
  arena.shake = 1
  arena.combo = 0
  arena.happens.crashed?.()
}
