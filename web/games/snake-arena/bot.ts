/*
 * Places computer-steered snakes and picks a direction for each about four times a second. A
 * decision sets only `targetAngle` and `boosting`; moving the snake is left to others. Near the
 * zone's edge a bot heads for the middle, otherwise for food, bent away from other snakes.
 */
import type { Point } from '../kit/effects.ts'
import { type Arena, distance, headingTo, middle, zoneOf } from './arena.ts'
import { makeSnake, type Snake } from './snake.ts'

const BOT_DEFS = [
  { name: 'BLITZ', colorA: '#fbbf24', at: { x: 280, y: 280 } },
  { name: 'NOVA', colorA: '#22d3ee', at: { x: 1520, y: 280 } },
  { name: 'VIPER', colorA: '#a78bfa', at: { x: 280, y: 1520 } },
  { name: 'KAI', colorA: '#fb923c', at: { x: 1520, y: 1520 } },
  { name: 'ZEN', colorA: '#60a5fa', at: { x: 900, y: 240 } },
]
/** Seconds between two decisions. */
const THINK_SEC = 0.25
const WALL = 140
const LOOK_AHEAD = 70
const DANGER = 55

export function spawnBots({ snakes }: Arena, count: number) {
  for (let n = 0; n < count; n++) {
    // A sixth bot takes the first one's name and place again, but gets an id of its own.
    const bot = BOT_DEFS[n % BOT_DEFS.length]!
    snakes.push(makeSnake({ ...bot, id: `bot${n}`, angle: headingTo(bot.at, middle), kind: 'isBot' }))
  }
}

export function botTick(arena: Arena, bot: Snake, dt: number) {
  if (!bot.alive) return
  bot.botThink -= dt
  if (bot.botThink > 0) return
  bot.botThink = THINK_SEC
  // Cleared before each decision: near a wall `hunt` isn't called, and an old boost would
  // otherwise go on.
  bot.boosting = false
  const { min, max } = zoneOf(arena)
  const { x, y } = bot.head
  const nearWall = Math.min(x, y) < min + WALL || Math.max(x, y) > max - WALL
  bot.targetAngle = headingTo(bot.head, nearWall ? middle : hunt(arena, bot))
}

/** The nearest food, pushed aside by bodies ahead. */
function hunt({ food, snakes, random }: Arena, bot: Snake): Point {
  let nearest: Readonly<Point> = middle
  let far = Number.POSITIVE_INFINITY
  for (const item of food) {
    const d = distance(bot.head, item)
    if (d < far) [nearest, far] = [item, d]
  }
  const ahead = {
    x: bot.head.x + LOOK_AHEAD * Math.cos(bot.angle),
    y: bot.head.y + LOOK_AHEAD * Math.sin(bot.angle),
  }
  const push = { x: 0, y: 0 }
  for (const { alive, segments, id } of snakes) {
    // Its own body is left out, so a bot doesn't steer around itself.
    if (!alive || id === bot.id) continue
    for (let at = 0; at < segments.length; at += 3) {
      const part = segments[at]!
      if (distance(part, ahead) >= DANGER) continue
      // A part 70 units to the right adds -154, moving the goal left.
      push.x += 2.2 * (bot.head.x - part.x)
      push.y += 2.2 * (bot.head.y - part.y)
    }
  }
  const isFree = !push.x && !push.y
  // Without food `far` stays infinite, hence the check of `food.length`.
  bot.boosting = isFree && bot.length > 17 && far > 280 && food.length > 0 && random() < 0.35
  return { x: nearest.x + push.x, y: nearest.y + push.y }
}
