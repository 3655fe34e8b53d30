/*
 * Paints two words of letter squares on a canvas, with a piece-shaped gap left dark, and builds
 * the page element whose piece drops into that gap again and again. Both take their positions from
 * `at`, so they need the same place and the same origin, or the piece lands beside its gap.
 */
import { element } from '#web/frame/dom.ts'
import { letterCells } from '../kit/letters.ts'
import { isCalm } from '../kit/motion.ts'
import { fade, glow, gradient, mix, picture, type Surface } from '../kit/paint.ts'
import { drawBlock } from './draw.ts'
import { COLORS, PIECES } from './pieces.ts'

const CELLS = letterCells('DUVOVE', 'DODIVO')
const COLUMNS = 23
const LINES = 11
/** The piece that completes the fourth letter, and where its box lies. */
const MISSING = PIECES.J
const GAP_AT = { x: 12, y: 0 }
/**
 * Minus 1 lifts the cells a row: one at (0, 1) in the piece's box lands on square (12, 0).
 * `missingPiece` paints these squares on a picture three wide and two high, so they have to stay
 * within columns 12 to 14 and rows 0 and 1.
 */
const GAP = MISSING.rotations[2]!.map(([x, y]) => ({ x: x + GAP_AT.x, y: y - 1 + GAP_AT.y }))
const isGap = (x: number, y: number) => GAP.some(cell => cell.x === x && cell.y === y)

export interface SignPlace {
  x: number
  y: number
  /** Pixels of a square. */
  cell: number
}

export const signSize = (cell: number) => ({ width: COLUMNS * cell, height: LINES * cell })

/** Page place of a square; the second word hangs a hair lower. */
const at = ({ x, y, cell }: SignPlace, column: number, row: number): [number, number] => [
  x + column * cell,
  y + row * cell + (row > 5 ? Math.round(cell / 10) : 0),
]

/** The game's name as a sign of lit rooms on the roofs. The rooms of the missing piece are still dark. */
export function drawSign(surface: Surface, place: SignPlace) {
  const { x, y, cell } = place
  const { width, height } = signSize(cell)
  glow(surface, x + width / 2, y + height / 2, 0.72 * width, '#ff9c62', 0.38, 0.55)
  const depth = Math.round(0.3 * cell)
  // Deepest layer first, so that nearer ones cover it. A cell of 20 gives a depth of 6: layer 6 is
  // a see-through shadow, 3.3 pixels right and 6 down, and layers 5 to 1 are the solid side.
  for (let down = depth; down > 0; down--) {
    surface.fillStyle = down === depth ? 'rgba(44, 8, 34, 0.55)' : mix('#c24a56', '#6d1a44', down / depth)
    for (const { x: column, y: row } of CELLS) {
      if (isGap(column, row)) continue
      const [left, top] = at(place, column, row)
      surface.fillRect(left + 0.55 * down, top + down, cell, cell)
    }
  }
  const edge = Math.max(1, Math.round(cell / 12))
  for (const { x: column, y: row, row: floor } of CELLS) {
    const [left, top] = at(place, column, row)
    if (isGap(column, row)) {
      surface.fillStyle = fade(COLORS[MISSING.color]!, 0.3)
      surface.fillRect(left, top, cell, cell)
      surface.strokeStyle = fade(COLORS[MISSING.color]!, 0.9)
      surface.strokeRect(left + 0.5, top + 0.5, cell - 1, cell - 1)
      continue
    }
    const low = floor / 4
    // Floor 3 has the second colour in full, as 1.4 * 0.75 is cut to 1. The third joins there with
    // 0.22 and reaches 0.495 on floor 4.
    const warm = mix('#fffdf8', '#ffe6c2', Math.min(1, 1.4 * low))
    surface.fillStyle = mix(warm, '#ffb27d', 1.1 * Math.max(0, low - 0.55))
    surface.fillRect(left, top, cell, cell)
    surface.fillStyle = 'rgba(255, 255, 255, 0.75)'
    surface.fillRect(left, top, cell, edge)
    surface.fillStyle = 'rgba(190, 84, 60, 0.3)'
    surface.fillRect(left, top + cell - edge, cell, edge)
    surface.fillRect(left + cell - edge, top, edge, cell)
  }
}

const CYCLE_MS = 9000

/** The missing piece falls into its gap from beyond the top of the page, stays a while and begins anew. */
export function missingPiece(place: SignPlace): HTMLElement {
  const { cell } = place
  const colour = COLORS[MISSING.color]!
  const [left, top] = at(place, GAP_AT.x, GAP_AT.y)
  const piece = picture(3 * cell, 2 * cell, surface => {
    for (const { x, y } of GAP)
      drawBlock(surface, (x - GAP_AT.x) * cell, (y - GAP_AT.y) * cell, cell, MISSING.color)
  })
  const trail = picture(3 * cell, 5 * cell, surface => {
    surface.fillStyle = gradient(surface, [0, 0, 0, 5 * cell], [0, fade(colour, 0)], [1, fade(colour, 0.55)])
    surface.fillRect(0, 0, 3 * cell, 5 * cell)
  })
  piece.style.cssText = `position: absolute; width: ${3 * cell}px; height: ${2 * cell}px`
  // Both pictures are positioned absolutely, so their parent has no height and `bottom: 100%` sets
  // the trail's foot on the piece's upper edge.
  trail.style.cssText = `position: absolute; bottom: 100%; width: ${3 * cell}px; height: ${5 * cell}px; opacity: 0`
  const falling = element('div', '', piece, trail)
  falling.style.cssText = `position: absolute; left: ${left}px; top: ${top}px`
  if (isCalm()) return falling

  const timing = { duration: CYCLE_MS, iterations: Number.POSITIVE_INFINITY }
  // With top 100 and cell 20 this is -140: the piece's lower edge starts at 0.
  const above = `0 ${-top - 2 * cell}px`
  // Falls for 900 ms, rests until 8640 ms and fades in the last 360.
  falling.animate(
    [
      { translate: above, easing: 'cubic-bezier(0.5, 0, 1, 1)' },
      { translate: '0 0', offset: 0.1 },
      { translate: '0 0', opacity: 1, offset: 0.96 },
      { translate: '0 0', opacity: 0 },
    ],
    timing,
  )
  // Gone 180 ms after the landing; the empty last keyframe falls back on the style's opacity 0.
  trail.animate([{ opacity: 1 }, { opacity: 1, offset: 0.1 }, { opacity: 0, offset: 0.12 }, {}], timing)
  return falling
}
