import { sizeCanvas } from '../kit/canvas.ts'
import { byId } from '../kit/dom.ts'
import { type Board, COLS, ROWS } from './board.ts'
import { drawBoard, drawHold, drawNextQueue } from './draw.ts'
import type { Player } from './player.ts'
import { CELL, HOLD_CSS_H, HOLD_CSS_W, NEXT_CSS_H, NEXT_CSS_W, PEER_CELL } from './sizes.ts'

const surface = (id: string, width: number, height: number) => {
  const canvas = byId<HTMLCanvasElement>(id)
  return { canvas, width, height, context: canvas.getContext('2d')! }
}

const own = surface('hostCanvas', COLS * CELL, ROWS * CELL)
const peer = surface('peerCanvas', COLS * PEER_CELL, ROWS * PEER_CELL)
const next = surface('nextCanvas', NEXT_CSS_W, NEXT_CSS_H)
const hold = surface('holdCanvas', HOLD_CSS_W, HOLD_CSS_H)

export function sizeAllCanvases(scale: number) {
  for (const { canvas, width, height } of [own, peer, next, hold]) sizeCanvas(canvas, width, height, scale)
}

export function drawOwn(player: Player) {
  const { board, piece, shakeMs, clearing } = player
  drawBoard(own.context, board, piece, CELL, true, { shakeMs, clearing, particles: true })
  drawNextQueue(next.context, player.queue)
  drawHold(hold.context, player.hold, player.holdUsed)
}

export const drawPeer = (board: Board) => drawBoard(peer.context, board, null, PEER_CELL)
