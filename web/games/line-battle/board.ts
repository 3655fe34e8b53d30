export const ROWS = 20
export const COLS = 10

/** Rows from the top, each of ten cells: 0 empty, 1 to 7 a block by its piece's colour, 8 garbage. */
export type Board = number[][]

export const GARBAGE = 8

const emptyRow = () => Array<number>(COLS).fill(0)
export const emptyBoard = (): Board => Array.from({ length: ROWS }, emptyRow)

export const findFullRows = (board: Board): number[] =>
  board.flatMap((row, r) => (row.every(cell => cell) ? [r] : []))

/** Takes rows out; what is above them comes down. */
export function collapseRows(board: Board, rows: number[]) {
  const kept = board.filter((_, r) => !rows.includes(r))
  board.splice(0, ROWS, ...rows.map(emptyRow), ...kept)
}

/** Pushes rows in from below, all with the same hole. Tells whether a block went over the top. */
export function addGarbage(board: Board, count: number, random: () => number): boolean {
  const hole = Math.floor(random() * COLS)
  const garbage = Array.from({ length: count }, () => emptyRow().map((_, c) => (c === hole ? 0 : GARBAGE)))
  board.push(...garbage)
  return board.splice(0, count).some(row => row.some(cell => cell))
}

/** One digit for each cell, row by row from the top. */
export const encodeBoard = (board: Board): string => board.map(row => row.join('')).join('')

export function decodeBoard(text: unknown): Board | null {
  if (typeof text !== 'string' || !/^[0-8]{200}$/.test(text)) return null
  return Array.from({ length: ROWS }, (_, r) => Array.from(text.slice(r * COLS, (r + 1) * COLS), Number))
}
