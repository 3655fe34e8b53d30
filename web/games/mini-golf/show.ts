import { byId } from '../kit/dom.ts'
import { effects } from '../kit/effects.ts'
import { world } from '../kit/world.ts'
import type { Place } from './course.ts'
import { drawPlayMoon } from './moon.ts'

const COLOURS = { good: '#34d399', ace: '#ffc933', bad: '#c084fc' }

/** What the moon makes of a round: good holes light it up, and for each one a flag is planted. */
export function show() {
  const moon = world(drawPlayMoon)
  const above = effects()
  return {
    begin() {
      above.clear()
      moon.stayLit(false)
    },
    /** `cup`: on the page. */
    holed(holeIdx: number, cup: Place, tone: keyof typeof COLOURS) {
      moon.light({ good: 0.7, ace: 1, bad: 0.25 }[tone])
      const { x, y, width } = byId('flags').children[holeIdx]!.getBoundingClientRect()
      // A phone on its side has no room for flags.
      if (width) above.sparks({ x: x + width / 2, y: y + 8 }, COLOURS[tone], 10, 26)
      if (tone === 'ace') above.sparks(cup, COLOURS.ace, 44, 190)
    },
    end: () => moon.stayLit(true),
  }
}
