import { drawBoardLight } from '../kit/board-light.ts'
import { sizeCanvas } from '../kit/canvas.ts'
import { byId } from '../kit/dom.ts'
import { type Board, COLS, encodeBoard, ROWS } from './board.ts'
import { drawBoard, drawHold, drawNextQueue } from './draw.ts'
import { particlesFly } from './particles.ts'
import { COLORS } from './pieces.ts'
import type { Player } from './player.ts'
import { CELL, HOLD_CSS_H, HOLD_CSS_W, NEXT_CSS_H, NEXT_CSS_W } from './sizes.ts'
import { stackPicture } from './stack-picture.ts'

function surface(id: string) {
  const canvas = byId<HTMLCanvasElement>(id)
  const context = canvas.getContext('2d')!
  let shown: unknown
  return {
    canvas,
    /** `scale` for a fine display; `factor` enlarges what is drawn in it. */
    size(width: number, height: number, scale: number, factor = 1) {
      sizeCanvas(canvas, width * factor, height * factor, scale)
      context.scale(factor, factor)
      shown = undefined
    },
    /** Most frames look like the one before and need no drawing. `content` says what would be seen. */
    show(content: unknown, draw: (context: CanvasRenderingContext2D) => void) {
      if (content === shown) return
      shown = content
      draw(context)
    },
  }
}

const own = surface('hostCanvas')
const peer = surface('peerCanvas')
const next = surface('nextCanvas')
const held = surface('holdCanvas')
const light = byId<HTMLCanvasElement>('boardLight')
const stack = stackPicture()
const rail = document.querySelector<HTMLElement>('.side-rail')!
let cell = CELL
let peerCell = 0
let litBoard = ''

/** `factor` is how much larger than drawn the board stands; `scale` the pixels of the display for one of the page's. */
export function sizeAllCanvases(factor: number, scale: number) {
  cell = Math.round(CELL * factor)
  own.size(COLS * cell, ROWS * cell, scale)
  peerCell = Math.floor(rail.clientWidth / COLS)
  peer.size(COLS * peerCell, ROWS * peerCell, scale)
  const boxes = Math.min(factor, rail.clientWidth / NEXT_CSS_W)
  next.size(NEXT_CSS_W, NEXT_CSS_H, scale, boxes)
  held.size(HOLD_CSS_W, HOLD_CSS_H, scale, boxes)
}

/** Where a cell of the own board lies on the page. */
export function boardBox(column: number, row: number, columns = 1, rows = 1) {
  const { x, y } = own.canvas.getBoundingClientRect()
  return { x: x + column * cell, y: y + row * cell, width: columns * cell, height: rows * cell }
}

export function drawOwn(player: Player) {
  const { board, piece, queue, hold, holdUsed, shakeMs, clearing } = player
  const settled = encodeBoard(board)
  const moves = shakeMs > 0 || clearing || particlesFly()
  const still = piece && `${settled} ${piece.key} ${piece.x} ${piece.y} ${piece.rot}`
  own.show(moves ? {} : still, context =>
    drawBoard(context, board, piece, cell, true, {
      shakeMs,
      clearing,
      particles: true,
      stack: stack(board, cell),
    }),
  )
  next.show(queue.map(({ key }) => key).join(), context => drawNextQueue(context, queue))
  held.show(`${hold} ${holdUsed}`, context => drawHold(context, hold, holdUsed))
  if (litBoard === settled) return
  litBoard = settled
  drawBoardLight(
    light,
    board.map(row => row.map(color => COLORS[color])),
  )
}

export const drawPeer = (board: Board) =>
  peer.show(board, context => drawBoard(context, board, null, peerCell))
