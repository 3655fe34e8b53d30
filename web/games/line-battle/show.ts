import { effects, type Point } from '../kit/effects.ts'
import { world } from '../kit/world.ts'
import { COLS } from './board.ts'
import { boardBox } from './pictures.ts'
import { COLORS, type Piece } from './pieces.ts'
import { garbagePicture } from './stack-picture.ts'
import { drawPlayStreet } from './street.ts'

const above = effects()
const street = world(drawPlayStreet)
const LIGHT = '#ffaa64'

/** What the street and the air above the board make of a run. */
export const show = {
  begin() {
    above.clear()
    street.stayLit(false)
  },
  end: () => street.stayLit(true),
  /** A piece shot down by so many rows. */
  dropped({ rotations, rot, x, y, color }: Piece, rows: number) {
    if (rows < 2) return
    const cells = rotations[rot]!
    for (const column of new Set(cells.map(([cx]) => cx))) {
      const top = y + Math.min(...cells.filter(([cx]) => cx === column).map(([, cy]) => cy))
      const from = Math.max(0, top - rows)
      if (top > from) above.trail(boardBox(x + column, from, 1, top - from), COLORS[color]!)
    }
  },
  /** Every window lights up for four rows, some for fewer. */
  cleared(rows: number[]) {
    street.light(rows.length / 4)
    rows.forEach((row, n) => {
      above.beam(boardBox(0, row, COLS), LIGHT, n * 30)
    })
  },
  /** Garbage flies over. */
  sent(lines: number, to: Point, landed: () => void) {
    const { x, y, width } = boardBox(5, 17)
    const cell = width * 0.4
    above.fly(
      {
        what: garbagePicture(lines, Math.ceil(cell)),
        width: COLS * cell,
        height: lines * cell,
        from: { x, y },
        to,
        colour: LIGHT,
      },
      () => {
        above.sparks(to, LIGHT)
        landed()
      },
    )
  },
}
