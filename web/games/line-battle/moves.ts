/*
 * Carries out the player's moves on the falling piece. Steps, turns and drops test the board
 * before they change the piece, and all but the hard drop tell whether they did anything. Steps
 * and turns pass through `noteMoveReset`, while a hard drop repeats `softDrop` and then locks.
 */
import { lockAndAdvance } from './fall.ts'
import { kicksFor, makePieceFromKey } from './pieces.ts'
import { collides, grounded, type Player, takeNext } from './player.ts'
import { gameOver } from './settle.ts'

const MAX_LOCK_RESETS = 15

/** A piece that rests somewhere and still moves gets its time anew, but not for ever. */
function noteMoveReset(player: Player) {
  // Asked after the move, so a step off a ledge uses up no renewal.
  if (!grounded(player) || player.lockResets >= MAX_LOCK_RESETS) return
  player.lockT = 0
  player.lockResets++
}

export function tryMove(player: Player, dx: -1 | 1): boolean {
  const { board, piece } = player
  if (!piece || collides(board, piece, dx)) return false
  piece.x += dx
  noteMoveReset(player)
  return true
}

/** A quarter turn; `direction` −1 is counter-clockwise. */
export function tryRotate(player: Player, direction: -1 | 1): boolean {
  const { board, piece } = player
  if (!piece) return false
  // Adding 3 instead of taking 1 away keeps the remainder from going negative: 0 becomes 3.
  const to = (piece.rot + (direction === -1 ? 3 : 1)) % 4
  if (piece.key === 'O') {
    piece.rot = to
    return true
  }
  // The first place that fits wins. Kicks count upwards but rows downwards, hence the minus: kick
  // −1,1 takes a piece from column 3, row 18 to column 2, row 17.
  const kick = kicksFor(piece.key, piece.rot, to).find(
    ([right, up]) => !collides(board, piece, right, -up, to),
  )
  if (!kick) return false
  piece.x += kick[0]
  piece.y -= kick[1]
  piece.rot = to
  noteMoveReset(player)
  return true
}

export function softDrop(player: Player): boolean {
  if (!player.piece || grounded(player)) return false
  player.piece.y++
  return true
}

export function hardDrop(player: Player) {
  if (!player.piece || player.clearing) return
  let rows = 0
  while (softDrop(player)) rows++
  player.happens.hardDropped?.(rows)
  lockAndAdvance(player)
}

/** Swaps the falling piece for the held one, once for each piece. */
export function tryHold(player: Player): boolean {
  const { piece, hold } = player
  if (!piece || player.holdUsed || player.clearing) return false
  if (hold) player.piece = makePieceFromKey(hold)
  else takeNext(player)
  // Only the key is kept, so the piece later returns unturned at the top.
  player.hold = piece.key
  player.holdUsed = true
  player.lockT = 0
  player.lockResets = 0
  player.happens.held?.()
  if (collides(player.board, player.piece!)) gameOver(player)
  return true
}
