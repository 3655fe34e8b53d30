import { fireProjectile, MAX_PULL } from './aim.ts'
import { GRAVITY } from './arrows.ts'
import type { Field } from './field.ts'
import { endDrag, type Player } from './players.ts'
import { getSling } from './sling.ts'
import type { Target } from './targets.ts'

/** Where a bot points to hit what stands still there; its hand is unsteady, in the first levels more than later. */
function aimAt({ level, random }: Field, player: Player, target: Target) {
  const { peak } = getSling(player)
  const far = Math.hypot(target.x - peak.x, target.y - peak.y) / 30
  // Above the target, since arrows fall.
  const aim = { x: target.x, y: target.y - 0.5 * GRAVITY * far ** 2 * 14 }
  const pull = Math.min(0.98 * Math.hypot(aim.x - peak.x, aim.y - peak.y), MAX_PULL)
  const angle = Math.atan2(aim.y - peak.y, aim.x - peak.x) + (random() - 0.5) * (level < 8 ? 0.16 : 0.06)
  return {
    x: peak.x + pull * Math.cos(angle),
    y: Math.min(peak.y - 15, peak.y + pull * Math.sin(angle)),
  }
}

/** Bots choose a target, draw, and shoot a moment later at where it was. */
export function updateBots(field: Field, steps: number) {
  const { players, targets, random } = field
  players.forEach((player, n) => {
    const { bot } = player
    if (!bot || player.isRemote || player.ammoLeft <= 0) return
    bot.timer -= steps
    if (bot.timer > 0) return
    if (bot.phase === 'wait') {
      const alive = targets.filter(target => target.alive)
      if (!alive.length) return
      bot.target = alive[Math.floor(random() * alive.length)]!
      player.drag = { active: true, pullPos: aimAt(field, player, bot.target), locked: true }
      bot.phase = 'pull'
      bot.timer = 18 + 16 * random()
    } else {
      const at = player.drag.pullPos
      if (at) fireProjectile(field, n, at.x, at.y)
      endDrag(player)
      bot.phase = 'wait'
      bot.timer = 30 + 28 * random()
    }
  })
}
