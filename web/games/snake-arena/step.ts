import { clamp } from '../kit/numbers.ts'
import { type Arena, distance, headingTo, MIDDLE, middle, STEP, WORLD, zoneOf } from './arena.ts'
import { botTick } from './bot.ts'
import { checkCollision } from './crash.ts'
import { checkEatFood } from './eat.ts'
import { refill } from './food.ts'
import { applyHostInput, stepSnake } from './move.ts'
import { loseSilentPeers } from './peers.ts'
import { type Snake, START_LENGTH, straightBody } from './snake.ts'

const RESPAWN_INVULN_MS = 2000
/** Room around a place that is good enough to respawn. */
const FREE = 150

/** Seconds after the start in which the zone begins and ends to shrink, and its last half side. */
const ZONE_SHRINK_START_SEC = 10
const ZONE_SHRINK_END_SEC = 150
const ZONE_MIN_HALF = 0.16 * WORLD

/** One sixtieth of a second. Remote snakes live on their own phones: here they are only in the way. */
export function simStep(arena: Arena) {
  if (arena.mode === 'survival' && arena.phase === 'playing') shrinkZone(arena)
  applyHostInput(arena)
  for (const snake of arena.snakes) if (snake.isBot) botTick(arena, snake, STEP)
  for (const snake of arena.snakes) {
    if (snake.isPeer) continue
    if (snake.alive) {
      stepSnake(arena, snake, STEP)
      checkEatFood(arena, snake)
      checkCollision(arena, snake)
    } else if (arena.mode !== 'survival' && arena.now() >= snake.respawnAt) respawnSnake(arena, snake)
  }
  loseSilentPeers(arena)
}

function shrinkZone(arena: Arena) {
  const seconds = (arena.now() - arena.startedAt) / 1000
  const gone = clamp((seconds - ZONE_SHRINK_START_SEC) / (ZONE_SHRINK_END_SEC - ZONE_SHRINK_START_SEC), 0, 1)
  arena.zoneHalf = MIDDLE * (1 - gone) + ZONE_MIN_HALF * gone
  const { min, max } = zoneOf(arena)
  for (let at = arena.food.length - 1; at >= 0; at--) {
    const { x, y } = arena.food[at]!
    if (Math.min(x, y) > min + 10 && Math.max(x, y) < max - 10) continue
    arena.food.splice(at, 1)
    refill(arena)
  }
}

/** Of twenty places, the one farthest from every body. */
function freePlace({ snakes, random }: Arena, snake: Snake) {
  const place = () => WORLD * (0.15 + 0.7 * random())
  let best = { x: 0, y: 0, clearance: -1 }
  for (let n = 0; n < 20 && best.clearance <= FREE; n++) {
    const spot = { x: place(), y: place() }
    let clearance = Number.POSITIVE_INFINITY
    for (const other of snakes)
      if (other !== snake && other.alive)
        for (let at = 0; at < other.segments.length; at += 3)
          clearance = Math.min(clearance, distance(spot, other.segments[at]!))
    if (clearance > best.clearance) best = { ...spot, clearance }
  }
  return { x: best.x, y: best.y }
}

function respawnSnake(arena: Arena, snake: Snake) {
  const head = freePlace(arena, snake)
  const angle = headingTo(head, middle)
  Object.assign(snake, {
    head,
    angle,
    targetAngle: angle,
    segments: straightBody(head, angle),
    length: START_LENGTH,
    alive: true,
    respawnAt: 0,
    invulnerableUntil: arena.now() + RESPAWN_INVULN_MS,
  })
  if (!snake.isHost) return
  // It goes on to the middle until the player steers again.
  arena.input.angle = null
  arena.happens.respawned?.()
}
