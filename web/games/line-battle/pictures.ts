import { sizeCanvas } from '../kit/canvas.ts'
import { byId } from '../kit/dom.ts'
import { type Board, COLS, encodeBoard, ROWS } from './board.ts'
import { drawBoard, drawHold, drawNextQueue } from './draw.ts'
import { particlesFly } from './particles.ts'
import type { Player } from './player.ts'
import { CELL, HOLD_CSS_H, HOLD_CSS_W, NEXT_CSS_H, NEXT_CSS_W, PEER_CELL } from './sizes.ts'

function surface(id: string, width: number, height: number) {
  const canvas = byId<HTMLCanvasElement>(id)
  const context = canvas.getContext('2d')!
  let shown: unknown
  return {
    size(scale: number) {
      sizeCanvas(canvas, width, height, scale)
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

const own = surface('hostCanvas', COLS * CELL, ROWS * CELL)
const peer = surface('peerCanvas', COLS * PEER_CELL, ROWS * PEER_CELL)
const next = surface('nextCanvas', NEXT_CSS_W, NEXT_CSS_H)
const held = surface('holdCanvas', HOLD_CSS_W, HOLD_CSS_H)

export function sizeAllCanvases(scale: number) {
  for (const each of [own, peer, next, held]) each.size(scale)
}

export function drawOwn(player: Player) {
  const { board, piece, queue, hold, holdUsed, shakeMs, clearing } = player
  const moves = shakeMs > 0 || clearing || particlesFly()
  const still = piece && `${encodeBoard(board)} ${piece.key} ${piece.x} ${piece.y} ${piece.rot}`
  own.show(moves ? {} : still, context =>
    drawBoard(context, board, piece, CELL, true, { shakeMs, clearing, particles: true }),
  )
  next.show(queue.map(({ key }) => key).join(), context => drawNextQueue(context, queue))
  held.show(`${hold} ${holdUsed}`, context => drawHold(context, hold, holdUsed))
}

export const drawPeer = (board: Board) =>
  peer.show(board, context => drawBoard(context, board, null, PEER_CELL))
