import { type Cells, cloneCells, equalPairs, type Move, maxTile, SIZE, slide } from './board.ts'

/** In this order: of two moves that are worth the same, the earlier one is played. */
const MOVES: Move[] = ['down', 'left', 'right', 'up']

/** Along the bottom row and up the right column, values should fall. */
const CHAIN = [
  [0, 3],
  [1, 3],
  [2, 3],
  [3, 3],
  [3, 2],
  [3, 1],
  [3, 0],
] as const

/** What a board is worth to a bot. */
export function evaluate(cells: Cells): number {
  const values = cells.flat().map(tile => tile?.value ?? 0)
  const empty = values.filter(value => !value).length
  const most = maxTile(cells)
  // Of several largest tiles, the first one in reading order counts.
  const at = values.indexOf(most)
  const isEdge = (place: number) => place === 0 || place === SIZE - 1
  const inCorner = most > 0 && isEdge(at % SIZE) && isEdge(Math.floor(at / SIZE))
  const chain = CHAIN.map(([x, y]) => cells[y]![x]?.value ?? 0)
  const falling = chain.filter((value, n) => !n || value <= chain[n - 1]!).length
  return (
    30 * empty +
    (inCorner ? 500 : 0) +
    20 * equalPairs(cells) +
    5 * falling +
    8 * Math.log2(Math.max(1, most))
  )
}

/** The best next move; nothing when no move changes the board. */
export function botPickMove(cells: Cells): Move | null {
  let best: Move | null = null
  let bestWorth = Number.NEGATIVE_INFINITY
  for (const move of MOVES) {
    const after = cloneCells(cells)
    const { moved, scoreDelta } = slide(after, move)
    const worth = evaluate(after) + 0.5 * scoreDelta
    if (!moved || worth <= bestWorth) continue
    best = move
    bestWorth = worth
  }
  return best
}
