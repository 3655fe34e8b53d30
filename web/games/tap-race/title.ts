/*
 * Paints the game's title onto a surface: a soft glow first, then a coloured button for each
 * square that the letters of the two words fill.
 */
import { letterCells } from '../kit/letters.ts'
import { glow, picture, type Surface } from '../kit/paint.ts'
import { drawButton } from './buttons.ts'

/** In squares of the letters. */
const WIDE = 15
const HIGH = 11
export const titleRatio = HIGH / WIDE
/** The shorter word stands in the middle. */
const SHIFT = 2
const GOLD = '#fbbf24'
const CORAL = '#ff6b6b'

/** Both words are built of buttons. */
export function drawTitle(surface: Surface, x: number, y: number, width: number) {
  const cell = width / WIDE
  surface.save()
  surface.globalCompositeOperation = 'lighter'
  glow(surface, x + width / 2, y + 0.36 * width, 0.7 * width, GOLD, 0.3, 0.7)
  surface.restore()
  const stamp = (colour: string) =>
    picture(2 * cell, 2 * cell, button => drawButton(button, cell, cell, 0.52 * cell, colour))
  const caps = [stamp(GOLD), stamp(CORAL)] as const
  for (const { x: column, y: row } of letterCells('TAP', 'RACE')) {
    const isFirst = row < 6
    // A cap is two squares wide and centred on its own square, hence the half: with SHIFT, column
    // 0 runs from 1.5 to 3.5, around the middle of square 2.
    const left = x + (column + (isFirst ? SHIFT : 0) - 0.5) * cell
    surface.drawImage(caps[isFirst ? 0 : 1], left, y + (row - 0.5) * cell, 2 * cell, 2 * cell)
  }
}
