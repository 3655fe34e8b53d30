/*
 * Runs the drawing code against a fake surface that records each filled rectangle instead of
 * painting it. Tests then pick out blocks by colour, alpha and size, which leaves the bevels
 * aside, and compare their places in pixels. The record and the sparks are shared by the tests, so
 * both are emptied before each one.
 */
import { beforeEach, expect, test } from 'vitest'
import { emptyBoard } from './board.ts'
import { drawBoard, drawHold, drawNextQueue } from './draw.ts'
import { burstParticles, clearParticles, drawParticles, stepParticles } from './particles.ts'
import { COLORS, makePieceFromKey } from './pieces.ts'

interface Rect {
  x: number
  y: number
  w: number
  h: number
  color: string
  alpha: number
}
let rects: Rect[]
const surface = {
  fillStyle: '',
  globalAlpha: 1,
  // Colour and alpha are copied at the moment of the call, since the drawing code changes them
  // between rectangles.
  fillRect(this: CanvasRenderingContext2D, x: number, y: number, w: number, h: number) {
    rects.push({ x, y, w, h, color: String(this.fillStyle), alpha: this.globalAlpha })
  },
  clearRect() {},
  // Saving and restoring do nothing here, so alpha returns to 1 only where the drawing code sets
  // it back itself.
  save() {},
  restore() {},
  translate() {},
} as unknown as CanvasRenderingContext2D
/** Places of the blocks in a colour, without their bevels. */
const blocks = (color: number, alpha: number, size: number) =>
  rects.filter(r => r.color === COLORS[color] && r.alpha === alpha && r.w === size).map(({ x, y }) => [x, y])

beforeEach(() => {
  rects = []
  clearParticles()
})

test('a piece half above the top shows its lower part, and where it would land', () => {
  const piece = { ...makePieceFromKey('O'), y: -1 }
  drawBoard(surface, emptyBoard(), piece, 20, true)
  // Columns 4 and 5 at 20 pixels a cell give x 80 and 100. Row -1 is left out, and the landing
  // place is rows 18 and 19, at y 360 and 380.
  expect(blocks(2, 1, 20)).toEqual([
    [80, 0],
    [100, 0],
  ])
  expect(blocks(2, 0.22, 20)).toEqual([
    [80, 360],
    [100, 360],
    [80, 380],
    [100, 380],
  ])
})

test('full rows flash across the whole width', () => {
  const flash = (t: number) => {
    rects = []
    drawBoard(surface, emptyBoard(), null, 20, true, {
      shakeMs: 0,
      clearing: { rows: [18], t },
      particles: true,
    })
    // Without a piece or sparks, the flash is what was drawn last.
    return rects.at(-1)
  }
  expect(flash(0)).toMatchObject({ x: 0, y: 360, w: 200, h: 20, color: 'rgba(255, 255, 255, 0.35)' })
  // 45 ms is a quarter of the 180 ms flash, where the sine is 1: 0.35 + 0.55 = 0.90.
  expect(flash(45)).toMatchObject({ color: 'rgba(255, 255, 255, 0.90)' })
})

test('the next pieces and the held one stand in the middle of their boxes', () => {
  drawNextQueue(surface, [makePieceFromKey('T'), makePieceFromKey('O')])
  // T spans x 10 to 46 and y 10 to 34, so its middle is 28, 22. O below has its middle at 28, 66,
  // one slot of 44 pixels further down.
  expect(blocks(3, 1, 12)).toEqual([
    [22, 10],
    [10, 22],
    [22, 22],
    [34, 22],
  ])
  expect(blocks(2, 1, 12)[0]).toEqual([16, 54])
  drawHold(surface, 'I', true)
  expect(blocks(1, 0.35, 12)[0]).toEqual([4, 16])
})

test('sparks fly from full rows, never more than 96, and fade in half a second', () => {
  const count = () => {
    rects = []
    drawParticles(surface)
    return rects.length
  }
  burstParticles([16, 17, 18, 19])
  expect(count()).toBe(32)
  // Four bursts of 32 would make 128, but the count stops at 96.
  for (let n = 0; n < 3; n++) burstParticles([16, 17, 18, 19])
  expect(count()).toBe(96)
  stepParticles(400)
  expect(count()).toBe(96)
  stepParticles(60)
  expect(count()).toBe(0)
})
