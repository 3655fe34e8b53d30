/** Column and row inside the piece's 4 × 4 box. */
type Cell = readonly [x: number, y: number]

const turned = (cells: Cell[], size: number): Cell[] => cells.map(([x, y]) => [size - 1 - y, x])

/** The four states, each a quarter further clockwise around the middle of a box of that size. */
function shape(color: number, size: number, ...rows: string[]) {
  const spawn = rows.flatMap((row, y) =>
    [...row].flatMap((cell, x) => (cell === 'X' ? [[x, y] as Cell] : [])),
  )
  const rotations = [spawn]
  for (let r = 1; r < 4; r++) rotations.push(size ? turned(rotations[r - 1]!, size) : spawn)
  return { color, rotations }
}

export const PIECES = {
  I: shape(1, 4, '....', 'XXXX'),
  O: shape(2, 0, '.XX.', '.XX.'),
  T: shape(3, 3, '.X..', 'XXX.'),
  S: shape(4, 3, '.XX.', 'XX..'),
  Z: shape(5, 3, 'XX..', '.XX.'),
  L: shape(6, 3, '..X.', 'XXX.'),
  J: shape(7, 3, 'X...', 'XXX.'),
}
export type PieceKey = keyof typeof PIECES
export const PIECE_KEYS = Object.keys(PIECES) as PieceKey[]

/** By the number that a board's cell holds. */
export const COLORS = [
  '',
  '#06b6d4',
  '#facc15',
  '#a855f7',
  '#10b981',
  '#ef4444',
  '#f97316',
  '#3b82f6',
  '#475569',
] as const

export interface Piece {
  readonly key: PieceKey
  readonly color: number
  readonly rotations: Cell[][]
  /** Quarter turns clockwise from the state in which it came. */
  rot: number
  /** Board column and row of its box. */
  x: number
  y: number
}

export const makePieceFromKey = (key: PieceKey): Piece => ({ key, ...PIECES[key], rot: 0, x: 3, y: 0 })

type Kicks = (readonly [right: number, up: number])[]
const kicks = (text: string) => text.split(' ').map(pair => pair.split(',').map(Number)) as unknown as Kicks
const mirrored = (kicks: Kicks): Kicks => kicks.map(([right, up]) => [-right, -up])

const FROM_RIGHT = kicks('0,0 1,0 1,-1 0,2 1,2')
const FROM_LEFT = kicks('0,0 -1,0 -1,-1 0,2 -1,2')
const LONG_A = kicks('0,0 -2,0 1,0 -2,-1 1,2')
const LONG_B = kicks('0,0 -1,0 2,0 -1,2 2,-1')
/** Of the long piece's clockwise turns, by the state that it leaves. */
const LONG = [LONG_A, LONG_B, mirrored(LONG_A), mirrored(LONG_B)]

/** Places to try for a turn, in order, when the piece meets a wall, the floor or a block. */
export function kicksFor(key: PieceKey, from: number, to: number): Kicks {
  if (key === 'I') {
    const clockwise = (from + 1) % 4 === to
    return clockwise ? LONG[from]! : mirrored(LONG[to]!)
  }
  if (from === 1) return FROM_RIGHT
  if (from === 3) return FROM_LEFT
  return mirrored(to === 1 ? FROM_RIGHT : FROM_LEFT)
}
