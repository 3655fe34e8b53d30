import { type Board, COLS, emptyBoard, ROWS } from './board.ts'
import { makePieceFromKey, PIECE_KEYS, type Piece, type PieceKey } from './pieces.ts'

/** What happens in a run, for sounds, pulses, pictures and the opponent. */
export interface Happenings {
  held: () => void
  /** It fell by so many rows; `piece` still lies where it landed. */
  hardDropped: (rows: number) => void
  locked: () => void
  /** These rows are full; they go after the flash. */
  filled: (rows: number[]) => void
  /** The count of locks in a row that cleared something, from 2. */
  combo: (count: number) => void
  /** Garbage rows for the opponent. Absent without one. */
  attack: (lines: number) => void
  buried: () => void
  /** A lock with all that follows is done, and the run goes on. */
  settled: () => void
  toppedOut: () => void
}

export interface Player {
  board: Board
  /** The falling piece; none while full rows flash. */
  piece: Piece | null
  /** The next three. */
  queue: Piece[]
  /** What is left of the seven that are being dealt. */
  bag: PieceKey[]
  hold: PieceKey | null
  holdUsed: boolean
  lines: number
  level: number
  /** Garbage rows that reached the opponent. */
  sent: number
  /** −1 when the last lock cleared nothing. */
  combo: number
  bestCombo: number
  /** The last lock that cleared anything cleared four rows. */
  lastWasQuad: boolean
  /** Garbage on its way, oldest first, with the time of its receipt. */
  pendingGarbage: { lines: number; at: number }[]
  /** Milliseconds: falling since the last row, resting on something, since the rows were full, left of the shake. */
  lastDrop: number
  lockT: number
  clearing: { rows: number[]; t: number } | null
  shakeMs: number
  /** How often a move has restarted the rest of this piece. */
  lockResets: number
  alive: boolean
  readonly happens: Partial<Happenings>
  readonly random: () => number
  /** Milliseconds on a clock that never goes back. */
  readonly now: () => number
}

const fresh = () => ({
  board: emptyBoard(),
  piece: null,
  queue: [],
  bag: [],
  hold: null,
  holdUsed: false,
  lines: 0,
  level: 1,
  sent: 0,
  combo: -1,
  bestCombo: 0,
  lastWasQuad: false,
  pendingGarbage: [],
  lastDrop: 0,
  lockT: 0,
  clearing: null,
  shakeMs: 0,
  lockResets: 0,
  alive: true,
})

export const makePlayer = (
  happens: Partial<Happenings> = {},
  random = Math.random,
  now = () => performance.now(),
): Player => ({ ...fresh(), happens, random, now })

/** A new run: an empty board, a falling piece and the next three. */
export function resetPlayer(player: Player) {
  Object.assign(player, fresh())
  player.piece = spawnPiece(player)
  for (let n = 0; n < 3; n++) player.queue.push(spawnPiece(player))
}

/** All seven in a new order, then the next seven. */
function nextPieceKey(player: Player): PieceKey {
  if (!player.bag.length) {
    const bag = [...PIECE_KEYS]
    for (let last = bag.length - 1; last > 0; last--) {
      const other = Math.floor(player.random() * (last + 1))
      ;[bag[last], bag[other]] = [bag[other]!, bag[last]!]
    }
    player.bag = bag
  }
  return player.bag.pop()!
}
export const spawnPiece = (player: Player): Piece => makePieceFromKey(nextPieceKey(player))

export function takeNext(player: Player) {
  player.piece = player.queue.shift()!
  player.queue.push(spawnPiece(player))
}

/** Whether the piece, shifted and turned so, would overlap anything. Above the top only the side walls count. */
export function collides(board: Board, piece: Piece, dx = 0, dy = 0, rotation = piece.rot): boolean {
  return piece.rotations[rotation]!.some(([cx, cy]) => {
    const x = piece.x + cx + dx
    const y = piece.y + cy + dy
    return x < 0 || x >= COLS || y >= ROWS || (y >= 0 && board[y]![x] !== 0)
  })
}

export const grounded = ({ board, piece }: Player) => !!piece && collides(board, piece, 0, 1)
