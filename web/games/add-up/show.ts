import { byId } from '../kit/dom.ts'
import { effects } from '../kit/effects.ts'
import { world } from '../kit/world.ts'
import { type Cells, SIZE } from './board.ts'
import { drawPlayShop } from './shop.ts'
import { colourOf } from './sweets.ts'

/** Smaller tiles are made all the time. */
const WORTH_SPARKS = 64

const above = effects()
const shop = world(drawPlayShop)

/** What the shop and the air above the board make of a run. */
export const show = {
  begin() {
    above.clear()
    shop.stayLit(false)
  },
  end: () => shop.stayLit(true),
  /** A tile was made: the larger, the brighter the lamps. */
  merged(cells: Cells, value: number) {
    if (value < WORTH_SPARKS) return
    shop.light(Math.log2(value) / 11)
    const at = cells.flat().findIndex(tile => tile?.mergedThisTurn && tile.value === value)
    const { x, y, width } = byId('boards').querySelector('.tiles')!.getBoundingClientRect()
    const cell = width / SIZE
    const middle = { x: x + ((at % SIZE) + 0.5) * cell, y: y + (Math.floor(at / SIZE) + 0.5) * cell }
    above.sparks(middle, colourOf(value), Math.log2(value) * 3, cell * 1.4)
  },
}
