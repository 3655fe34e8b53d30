/*
 * Lets a snake eat the orbs its head touches, and pulls near ones towards the own snake. A bite
 * raises length and score; then the orb is replaced, alone by a refill, in a match by announcing
 * it and revealing the next shared one. The own snake's bites also build a streak, which decides
 * the texts and flowers.
 */
import { type Arena, distance, type Food } from './arena.ts'
import { refill, revealNextOrb } from './food.ts'
import { type Snake, snakeRadius } from './snake.ts'
import { bloom, burst, floatText } from './sparks.ts'

/** The own snake draws food near, at most so far in a step. */
const MAGNET_REACH = 26
const MAGNET_PULL = 5.5
const STREAK_MS = 1300
/** From here on, the garden answers a streak. */
const BLOOMING = 3

export function checkEatFood(arena: Arena, snake: Snake) {
  const { food } = arena
  const r = snakeRadius(snake)
  // Backwards, because a bite removes its item and may append another, which then waits for the
  // next call.
  for (let at = food.length - 1; at >= 0; at--) {
    const item = food[at]!
    const d = distance(snake.head, item)
    if (snake.isHost && d < r + MAGNET_REACH && d > 1) {
      // The share of the way to go: 5.5 / 22 = 0.25 at a distance of 22, and all of it below 5.5.
      const pull = Math.min(d, MAGNET_PULL) / d
      item.x += (snake.head.x - item.x) * pull
      item.y += (snake.head.y - item.y) * pull
    }
    if (d >= r + item.r) continue
    food.splice(at, 1)
    eat(arena, snake, item)
  }
}

function eat(arena: Arena, snake: Snake, item: Food) {
  snake.length += item.v
  snake.maxLength = Math.max(snake.maxLength, snake.length)
  snake.score += item.v
  burst(arena, item, item.color, { count: item.v > 1 ? 12 : 5, speed: 80, life: 0.45 })
  if (snake.isHost) countStreak(arena, snake, item)
  if (!arena.isMp) refill(arena)
  else if (item.seq !== undefined) {
    arena.happens.ateShared?.(item.seq)
    revealNextOrb(arena)
  }
}

function countStreak(arena: Arena, { angle }: Snake, item: Food) {
  const now = arena.now()
  arena.combo = now < arena.comboExpire ? arena.combo + 1 : 1
  arena.comboExpire = now + STREAK_MS
  if (item.v > 1) floatText(arena, item, '+3', item.color)
  else if (arena.combo % 5 === 0)
    floatText(arena, { x: item.x, y: item.y - 30 }, `x${arena.combo}`, '#facc15', 30)
  if (arena.combo >= BLOOMING) bloom(arena, item, angle, item.color)
  arena.happens.ate?.(item, arena.combo)
}
