import { addGarbage } from './board.ts'
import { collides, type Player, takeNext } from './player.ts'

const GARBAGE_DELAY_MS = 1500
const SHAKE_MS = 200
const BASE_ATTACK = [0, 0, 1, 2, 4]

/** Garbage rows for the opponent, before any are spent on one's own defence. */
export function attackFor({ lastWasQuad, combo }: Player, rows: number): number {
  const again = rows === 4 && lastWasQuad ? 1 : 0
  return BASE_ATTACK[rows]! + again + (combo >= 2 ? Math.min(combo - 1, 3) : 0)
}

export const pendingTotal = ({ pendingGarbage }: Player) =>
  pendingGarbage.reduce((sum, { lines }) => sum + lines, 0)

/** Cancels garbage on its way, the oldest first. Returns what is left of the attack. */
export function defendThenAttack({ pendingGarbage }: Player, attack: number): number {
  let left = attack
  while (left && pendingGarbage.length) {
    const oldest = pendingGarbage[0]!
    const met = Math.min(left, oldest.lines)
    left -= met
    oldest.lines -= met
    if (!oldest.lines) pendingGarbage.shift()
  }
  return left
}

function countClear(player: Player, rows: number) {
  const { happens } = player
  player.lines += rows
  player.level = 1 + Math.floor(player.lines / 10)
  player.combo = Math.max(0, player.combo) + 1
  player.bestCombo = Math.max(player.bestCombo, player.combo)
  if (player.combo >= 2) happens.combo?.(player.combo)
  const attack = defendThenAttack(player, attackFor(player, rows))
  player.lastWasQuad = rows === 4
  if (!attack || !happens.attack) return
  player.sent += attack
  happens.attack(attack)
}

/** Lets in the garbage that has waited long enough. Tells whether it pushed a block over the top. */
function receiveGarbage(player: Player): boolean {
  const due = player.pendingGarbage.filter(({ at }) => player.now() - at >= GARBAGE_DELAY_MS)
  if (!due.length) return false
  player.pendingGarbage = player.pendingGarbage.filter(entry => !due.includes(entry))
  const count = due.reduce((sum, { lines }) => sum + lines, 0)
  const over = addGarbage(player.board, count, player.random)
  player.shakeMs = SHAKE_MS
  player.happens.buried?.()
  return over
}

/** Everything that follows a lock, once its full rows are gone. */
export function finishLock(player: Player, rows: number) {
  if (rows) countClear(player, rows)
  else player.combo = -1
  if (receiveGarbage(player)) return gameOver(player)
  takeNext(player)
  player.holdUsed = false
  if (collides(player.board, player.piece!)) return gameOver(player)
  player.happens.settled?.()
}

export function gameOver(player: Player) {
  player.alive = false
  player.happens.toppedOut?.()
}
