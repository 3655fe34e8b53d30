/*
 * Paints the board and the small boxes for the next and held pieces, all from one bevelled block.
 * The size of a cell comes in as an argument, so the same code serves large and small boards;
 * shaking and sparks, measured for `CELL`, are scaled to it. In `drawBoard` the order of painting
 * decides what covers what: ground, settled blocks, flash, landing place, piece, sparks.
 */
import { type Board, COLS, ROWS } from './board.ts'
import { CLEAR_ANIM_MS } from './fall.ts'
import { drawParticles } from './particles.ts'
import { COLORS, makePieceFromKey, type Piece, type PieceKey } from './pieces.ts'
import { collides, type Player } from './player.ts'
import { CELL, HOLD_CSS_H, HOLD_CSS_W, NEXT_CSS_H, NEXT_CSS_W } from './sizes.ts'

type Surface = CanvasRenderingContext2D

const BOARD_BG = '#120710'
const GRID_LINE = 'rgba(236, 19, 128, 0.07)'
const LIGHT = 'rgba(255, 255, 255, 0.18)'
const SHADE = 'rgba(0, 0, 0, 0.32)'

export function drawBlock(
  surface: Surface,
  x: number,
  y: number,
  size: number,
  color: number,
  bevel = Math.max(1, Math.round(size / 10)),
) {
  // 0 is an empty cell: the ground and its grid stay visible there.
  if (!color) return
  surface.fillStyle = COLORS[color]!
  surface.fillRect(x, y, size, size)
  surface.fillStyle = LIGHT
  surface.fillRect(x, y, size, bevel)
  surface.fillRect(x, y, bevel, size)
  // Shade is painted after light, so it wins in the two corners where both edges meet.
  surface.fillStyle = SHADE
  surface.fillRect(x, y + size - bevel, size, bevel)
  surface.fillRect(x + size - bevel, y, bevel, size)
}

/** `color` is the number that a board's cell holds. */
export const drawCell = (surface: Surface, column: number, row: number, color: number, cell: number) =>
  drawBlock(surface, column * cell, row * cell, cell, color)

function drawGround(surface: Surface, cell: number) {
  surface.fillStyle = BOARD_BG
  surface.fillRect(0, 0, COLS * cell, ROWS * cell)
  surface.fillStyle = GRID_LINE
  // Lines start at 1 because they separate cells; the outer edge gets none.
  for (let c = 1; c < COLS; c++) surface.fillRect(c * cell, 0, 1, ROWS * cell)
  for (let r = 1; r < ROWS; r++) surface.fillRect(0, r * cell, COLS * cell, 1)
}

function drawPiece(surface: Surface, piece: Piece, down: number, cell: number) {
  for (const [cx, cy] of piece.rotations[piece.rot]!) {
    const row = piece.y + cy + down
    // A piece may stand partly above the top, where its rows are negative and there is nothing to
    // show.
    if (row >= 0) drawCell(surface, piece.x + cx, row, piece.color, cell)
  }
}

function drawFlash(surface: Surface, { rows, t }: { rows: number[]; t: number }, cell: number) {
  // The absolute sine peaks twice in 180 ms, at 45 and 135 ms, so the rows flash twice between
  // opacity 0.35 and 0.90.
  const opacity = 0.35 + 0.55 * Math.abs(Math.sin((2 * Math.PI * t) / CLEAR_ANIM_MS))
  surface.fillStyle = `rgba(255, 255, 255, ${opacity.toFixed(2)})`
  for (const row of rows) surface.fillRect(0, row * cell, COLS * cell, cell)
}

export interface Effects extends Pick<Player, 'shakeMs' | 'clearing'> {
  particles: boolean
  /** The settled blocks as a picture: quicker than drawing each. */
  stack?: HTMLCanvasElement
}

export function drawBoard(
  surface: Surface,
  board: Board,
  piece: Piece | null,
  cell: number,
  ghost = false,
  effects?: Effects,
) {
  surface.save()
  if (effects && effects.shakeMs > 0) {
    // From 100 ms upwards the reach is 4 pixels at the size `CELL`; below that it dies away, with
    // 50 ms left giving 2.
    const reach = (Math.min(4, effects.shakeMs / 25) * cell) / CELL
    const shift = () => (Math.random() * 2 - 1) * reach
    // Clearing comes before the shift: the moved ground leaves a strip at the edge uncovered,
    // where the last frame would still be seen.
    surface.clearRect(0, 0, COLS * cell, ROWS * cell)
    surface.translate(shift(), shift())
  }
  drawGround(surface, cell)
  if (effects?.stack) surface.drawImage(effects.stack, 0, 0, COLS * cell, ROWS * cell)
  else
    board.forEach((row, r) => {
      row.forEach((color, c) => {
        drawCell(surface, c, r, color, cell)
      })
    })
  if (effects?.clearing) drawFlash(surface, effects.clearing, cell)
  if (piece && ghost) {
    let down = 0
    // Tries one row further until the piece would collide; `down` stays 0 for a piece that already
    // rests.
    while (!collides(board, piece, 0, down + 1)) down++
    surface.globalAlpha = 0.22
    drawPiece(surface, piece, down, cell)
    surface.globalAlpha = 1
  }
  // The piece comes after its landing place, so it covers the pale blocks where the two overlap.
  if (piece) drawPiece(surface, piece, 0, cell)
  if (effects?.particles) drawParticles(surface, cell / CELL)
  surface.restore()
}

/** A piece as it comes, in the middle of a box. */
export function drawMiniPiece(
  surface: Surface,
  { rotations, color }: Piece,
  left: number,
  top: number,
  width: number,
  height: number,
) {
  // Leaves room for 4.5 blocks across and 2.6 down: a box of 56 by 44 pixels gives the smaller of
  // 12.4 and 16.9, rounded down to 12.
  const size = Math.floor(Math.min(width / 4.5, height / 2.6))
  const cells = rotations[0]!
  const [columns, rows] = [0, 1].map(axis => cells.map(cell => cell[axis]!)) as [number[], number[]]
  // Centres the cells that are really filled. Columns 0 to 2 at size 12 in a room of 56 start at
  // 28 - 18 = 10.
  const start = (places: number[], from: number, room: number) =>
    from + room / 2 - ((Math.min(...places) + Math.max(...places) + 1) * size) / 2
  const [x, y] = [start(columns, left, width), start(rows, top, height)]
  for (const [cx, cy] of cells) drawBlock(surface, x + cx * size, y + cy * size, size, color, 1)
}

export function drawNextQueue(surface: Surface, queue: Piece[]) {
  surface.clearRect(0, 0, NEXT_CSS_W, NEXT_CSS_H)
  // The box is divided for three pieces; a fourth would be drawn below its edge.
  const slot = NEXT_CSS_H / 3
  queue.forEach((piece, n) => {
    drawMiniPiece(surface, piece, 0, n * slot, NEXT_CSS_W, slot)
  })
}

export function drawHold(surface: Surface, hold: PieceKey | null, used: boolean) {
  surface.clearRect(0, 0, HOLD_CSS_W, HOLD_CSS_H)
  if (!hold) return
  surface.globalAlpha = used ? 0.35 : 1
  drawMiniPiece(surface, makePieceFromKey(hold), 0, 0, HOLD_CSS_W, HOLD_CSS_H)
  // Nothing is saved and restored here, so alpha must be set back by hand or later drawing on this
  // surface would be pale too.
  surface.globalAlpha = 1
}
