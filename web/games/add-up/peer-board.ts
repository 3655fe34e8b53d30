import { num } from '../kit/numbers.ts'
import { type Cells, nextId, SIZE, type Tile } from './board.ts'

/** Nobody can make a larger one on sixteen cells. */
const HIGHEST = 2 ** 17

const isFour = (value: unknown): value is unknown[] => Array.isArray(value) && value.length === SIZE
const isTile = (value: number) => value >= 2 && value <= HIGHEST && Number.isInteger(Math.log2(value))

/**
 * The opponent's board as their page tells it; nothing when it is none. A tile that is the same as before in its cell
 * stays that tile, so that only the others pop in.
 */
export function readCells(given: unknown, before: Cells): Cells | null {
  if (!isFour(given) || !given.every(isFour)) return null
  const values = given.map(row =>
    row.map(cell => (cell === null ? null : num((cell as Tile | undefined)?.value))),
  )
  if (!values.flat().every(value => value === null || isTile(value))) return null
  return values.map((row, y) =>
    row.map((value, x) => {
      if (value === null) return null
      const known = before[y]![x]
      return known?.value === value ? known : { value, id: nextId(), appear: true }
    }),
  )
}
