/*
 * Moves a player on through time: a piece falls, rests, is locked into the board, and full rows
 * flash before they go. Each call of `simulate` serves just one of these states, with the flash
 * first. A locked piece reaches `finishLock` either at once with 0 rows or after the flash with
 * their number.
 */
import { type Board, collapseRows, findFullRows } from './board.ts'
import type { Piece } from './pieces.ts'
import { grounded, type Player } from './player.ts'
import { finishLock } from './settle.ts'

const LOCK_DELAY_MS = 500
export const CLEAR_ANIM_MS = 180

/** Milliseconds a row. */
export const gravityMs = (level: number) => Math.max(50, Math.round(1000 * 0.8 ** (level - 1)))

/** Time passes for the falling piece, or for the flash of full rows. */
export function simulate(player: Player, ms: number) {
  const { clearing, piece } = player
  if (clearing) {
    clearing.t += ms
    if (clearing.t >= CLEAR_ANIM_MS) finishAfterClear(player)
  } else if (grounded(player)) {
    player.lockT += ms
    if (player.lockT >= LOCK_DELAY_MS) lockAndAdvance(player)
  } else if (piece) {
    player.lockT = 0
    player.lastDrop += ms
    // Level 1 waits 1000 ms a row, level 2 800 ms. One call lowers by one row at most, and time
    // left over is dropped.
    if (player.lastDrop < gravityMs(player.level)) return
    player.lastDrop = 0
    piece.y++
  }
}

/** What is above the top is lost. */
function lockPiece(board: Board, { rotations, rot, x, y, color }: Piece) {
  for (const [cx, cy] of rotations[rot]!) if (y + cy >= 0) board[y + cy]![x + cx] = color
}

export function lockAndAdvance(player: Player) {
  const { board, piece, happens } = player
  if (!piece) return
  happens.locked?.()
  lockPiece(board, piece)
  player.piece = null
  player.lockT = 0
  player.lockResets = 0
  const rows = findFullRows(board)
  if (!rows.length) return finishLock(player, 0)
  // The full rows stay on the board during the flash; their indexes hold only as long as nothing
  // moves the board's rows.
  player.clearing = { rows, t: 0 }
  happens.filled?.(rows)
}

function finishAfterClear(player: Player) {
  const { rows } = player.clearing!
  collapseRows(player.board, rows)
  player.clearing = null
  finishLock(player, rows.length)
}
