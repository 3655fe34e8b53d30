import { picture } from '../kit/paint.ts'
import { type Board, COLS, encodeBoard, GARBAGE, ROWS } from './board.ts'
import { drawCell } from './draw.ts'

/** The settled blocks as one picture, drawn anew only when they change: a frame stamps it. */
export function stackPicture() {
  let shown = ''
  let stack: HTMLCanvasElement | undefined
  return (board: Board, cell: number) => {
    const content = `${cell} ${encodeBoard(board)}`
    if (!stack || content !== shown)
      stack = picture(COLS * cell, ROWS * cell, surface => {
        board.forEach((row, r) => {
          row.forEach((color, c) => {
            drawCell(surface, c, r, color, cell)
          })
        })
      })
    shown = content
    return stack
  }
}

/** Rows of garbage on their way, with one hole. */
export const garbagePicture = (rows: number, cell: number) =>
  picture(COLS * cell, rows * cell, surface => {
    for (let r = 0; r < rows; r++)
      for (let c = 0; c < COLS; c++) if (c !== 6) drawCell(surface, c, r, GARBAGE, cell)
  })
