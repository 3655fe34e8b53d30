import { type Board, collapseRows, findFullRows, ROWS } from './board.ts'
import { hardDrop, tryMove, tryRotate } from './moves.ts'
import { collides, type Player } from './player.ts'

/** How to place the falling piece: quarter turns clockwise, then columns to the right (or left). */
export interface Plan {
  turns: number
  shift: number
}

/**
 * A careful player, in the lobby and in tests: looks one piece ahead and keeps the board low and without holes.
 * `worthOfRows` says how much it wants to clear so many rows at once.
 */
export function planPiece({ board, piece }: Player, worthOfRows = (rows: number) => 0.76 * rows): Plan {
  let best: Plan = { turns: 0, shift: 0 }
  let bestWorth = Number.NEGATIVE_INFINITY
  if (!piece) return best
  for (let turns = 0; turns < 4; turns++)
    for (let shift = -6; shift <= 6; shift++) {
      if (collides(board, piece, shift, 0, turns)) continue
      let drop = 0
      while (!collides(board, piece, shift, drop + 1, turns)) drop++
      const after = board.map(row => [...row])
      for (const [x, y] of piece.rotations[turns]!) after[piece.y + y + drop]![piece.x + x + shift] = 1
      const worth = worthOf(after, worthOfRows)
      if (worth > bestWorth) {
        bestWorth = worth
        best = { turns, shift }
      }
    }
  return best
}

function worthOf(board: Board, worthOfRows: (rows: number) => number): number {
  const full = findFullRows(board)
  collapseRows(board, full)
  const heights = board[0]!.map((_, c) => {
    const top = board.findIndex(row => row[c])
    return top < 0 ? 0 : ROWS - top
  })
  const holes = heights.reduce(
    (sum, height, c) => sum + board.slice(ROWS - height).filter(row => !row[c]).length,
    0,
  )
  const steps = heights.slice(1).reduce((sum, height, c) => sum + Math.abs(height - heights[c]!), 0)
  const total = heights.reduce((sum, height) => sum + height, 0)
  return worthOfRows(full.length) - 0.51 * total - 0.36 * holes - 0.18 * steps
}

export function playPiece(player: Player, { turns, shift }: Plan) {
  for (let n = 0; n < turns; n++) tryRotate(player, 1)
  for (let n = 0; n < Math.abs(shift); n++) tryMove(player, shift < 0 ? -1 : 1)
  hardDrop(player)
}
