export const SIZE = 4

export interface Tile {
  /** A power of two. */
  value: number
  /** Keeps a tile's element on the page from one move to the next. Copies have none. */
  id?: number
  /** Made by the latest move: it can't merge again in it. */
  mergedThisTurn?: boolean
  /** The two tiles that it was made of. */
  madeOf?: (number | undefined)[]
  /** New on the board and not drawn yet. */
  appear?: boolean
}
/** Rows from the top, each from the left. */
export type Cells = (Tile | null)[][]

export type Move = 'up' | 'right' | 'down' | 'left'
const VECTORS = new Map<string, readonly [dx: number, dy: number]>([
  ['up', [0, -1]],
  ['right', [1, 0]],
  ['down', [0, 1]],
  ['left', [-1, 0]],
])

export interface Slide {
  moved: boolean
  /** Sum of all tiles that were made. */
  scoreDelta: number
  /** The largest of them, 0 without one. */
  newMax: number
}

let lastId = 0
/** No two tiles of the page ever share one. */
export const nextId = () => ++lastId

const FORTH = [0, 1, 2, 3]
const BACK = [3, 2, 1, 0]

export const emptyCells = (): Cells => FORTH.map(() => FORTH.map(() => null))
const inBounds = (x: number, y: number) => x >= 0 && x < SIZE && y >= 0 && y < SIZE

/** Fills one of the empty cells; nothing when there is none. */
export function spawnRandomTile(cells: Cells, random = Math.random): Tile | null {
  const empty = cells.flatMap((row, y) => row.flatMap((tile, x) => (tile ? [] : [{ x, y }])))
  if (!empty.length) return null
  const { x, y } = empty[Math.floor(random() * empty.length)]!
  const tile: Tile = { value: random() < 0.9 ? 2 : 4, id: nextId(), appear: true }
  cells[y]![x] = tile
  return tile
}

/** Slides all tiles as far as they go. Equal ones merge, nearest to the wall first. */
export function slide(cells: Cells, move: string): Slide {
  const slid: Slide = { moved: false, scoreDelta: 0, newMax: 0 }
  const vector = VECTORS.get(move)
  if (!vector) return slid
  const [dx, dy] = vector
  for (const tile of cells.flat()) if (tile) tile.mergedThisTurn = false
  for (const x of dx > 0 ? BACK : FORTH)
    for (const y of dy > 0 ? BACK : FORTH) {
      const tile = cells[y]![x]
      if (!tile) continue
      let [toX, toY] = [x, y]
      while (inBounds(toX + dx, toY + dy) && !cells[toY + dy]![toX + dx]) {
        toX += dx
        toY += dy
      }
      const next = cells[toY + dy]?.[toX + dx]
      if (next?.value === tile.value && !next.mergedThisTurn) {
        const value = 2 * tile.value
        const madeOf = [next.id, tile.id]
        cells[toY + dy]![toX + dx] = { value, id: nextId(), mergedThisTurn: true, madeOf }
        cells[y]![x] = null
        slid.scoreDelta += value
        slid.newMax = Math.max(slid.newMax, value)
        slid.moved = true
      } else if (toX !== x || toY !== y) {
        cells[y]![x] = null
        cells[toY]![toX] = tile
        slid.moved = true
      }
    }
  return slid
}

/** How many tiles have an equal one to their right or below. */
export const equalPairs = (cells: Cells): number =>
  cells
    .flatMap((row, y) =>
      row.map(
        (tile, x) =>
          Number(!!tile && row[x + 1]?.value === tile.value) +
          Number(!!tile && cells[y + 1]?.[x]?.value === tile.value),
      ),
    )
    .reduce((sum, pairs) => sum + pairs, 0)

export const movesAvailable = (cells: Cells) => cells.flat().includes(null) || equalPairs(cells) > 0

export const maxTile = (cells: Cells) => Math.max(0, ...cells.flat().map(tile => tile?.value ?? 0))

/** Values only: to look ahead, and to send. */
export const cloneCells = (cells: Cells): ({ value: number } | null)[][] =>
  cells.map(row => row.map(tile => tile && { value: tile.value }))
