import { type Arrow, moveArrows, moveGhosts } from './arrows.ts'
import { updateBots } from './bot.ts'
import { type Field, type Outcome, teamScore } from './field.ts'
import { addFloat, moveSparks } from './sparks.ts'
import { moveTarget, refillTargets, type Target } from './targets.ts'
import { TARGET_NAMES } from './themes.ts'

/** From this hit of a level on, everything counts half as much again. */
export const COMBO = 3

/** Far shots and small targets count up to twice as much each. */
function scoreHit(field: Field, { pi }: Arrow, target: Target) {
  const { width, height, level } = field
  const player = field.players[pi]!
  const { x, y, r, type } = target
  field.consHits++
  const far = 1 + Math.hypot(x - player.slingX, y - player.slingY) / Math.hypot(width, height)
  const small = 1 + Math.max(0, (50 - r) / 50)
  let points = Math.round(type.pts * level * far * small)
  if (field.consHits >= COMBO) points = Math.floor(1.5 * points)
  player.score += points
  player.hits++
  addFloat(field, x, y - r - 4, TARGET_NAMES[type.e] ?? type.e, true)
  addFloat(field, x, y - r + 14, `+${points}`, false)
  field.happens.hit({ player: pi, points, streak: field.consHits })
}

/** Once a level. What flies goes on flying and can still hit, but the outcome stands. */
export function endRound(field: Field, outcome: Outcome) {
  if (field.endPending) return
  field.endPending = true
  field.gameState = 'roundend'
  field.happens.ended(outcome)
}

/** Nobody here can change anything any more. */
const isSpent = ({ players, projectiles }: Field) =>
  !projectiles.length && players.every(({ isRemote, ammoLeft }) => isRemote || ammoLeft <= 0)

/** A sixtieth of a second. */
export function stepWorld(field: Field) {
  field.bgT += 0.01
  if (field.gameState === 'menu') return
  for (const target of field.targets) if (target.alive) moveTarget(field, target)
  moveArrows(field, (arrow, target) => scoreHit(field, arrow, target))
  moveGhosts(field)
  moveSparks(field)
  if (field.gameState !== 'playing') return
  updateBots(field, 1)
  field.levelTimer = Math.max(0, field.levelTimer - 1 / 60)
  refillTargets(field)
  if (teamScore(field) >= field.levelScoreTarget) endRound(field, 'won')
  else if (!field.levelTimer) endRound(field, 'late')
  else if (isSpent(field)) endRound(field, 'spent')
}
