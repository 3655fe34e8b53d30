import type { Game } from './game.ts'
import type { Paddle } from './puck.ts'
import { HALF_Y, inRivalHalf, PADDLE_R, type Place, TABLE_W } from './table.ts'

/** Table units in a reference frame. */
const BOT_SPEED_BASE = 8
const MIDDLE = TABLE_W / 2

function targetFor(bot: Place, puck: Place): Place {
  // In the other half: it waits before its goal and follows the puck half way to the sides.
  if (puck.y >= HALF_Y) return { x: MIDDLE + 0.55 * (puck.x - MIDDLE), y: 0.35 * HALF_Y }
  // Behind it: round the puck, or it would push it into its own goal.
  if (puck.y < bot.y - 20) return { x: puck.x + (puck.x < MIDDLE ? 90 : -90), y: puck.y }
  return { x: puck.x, y: Math.max(PADDLE_R, puck.y - 56) }
}

/** A lead makes it lazy, falling behind makes it eager. */
const speedFor = (lead: number) => (lead >= 3 ? 6 : lead <= -3 ? 9 : BOT_SPEED_BASE)

/** A bot at the top of the table; `lead` counts its goals less the other's. */
export function moveBot(bot: Paddle, puck: Place, lead: number, f: number) {
  bot.prevX = bot.x
  bot.prevY = bot.y
  const { x, y } = targetFor(bot, puck)
  const far = Math.hypot(x - bot.x, y - bot.y)
  if (far <= 0.1) return
  const share = Math.min(1, (speedFor(lead) * f) / far)
  Object.assign(bot, inRivalHalf({ x: bot.x + share * (x - bot.x), y: bot.y + share * (y - bot.y) }))
}

export const botUpdate = ({ rivalPaddle, puck, scoreHost, scoreRival }: Game, f: number) =>
  moveBot(rivalPaddle, puck, scoreRival - scoreHost, f)
