/*
 * Turns the events of a match into light around the table. `begin` clears what the last match
 * left, `scored` sends a puck from the goal to the score it counts for, and `end` keeps the lake
 * lit. Places on the table go through `onPage` first, as the effects are laid out in page
 * coordinates.
 */
import { byId } from '../kit/dom.ts'
import { effects } from '../kit/effects.ts'
import { picture } from '../kit/paint.ts'
import { world } from '../kit/world.ts'
import { colours, PUCK_COLOR } from './colours.ts'
import { type Game, WIN_GOALS } from './game.ts'
import { drawPlayLake } from './lake.ts'
import { makeDisc } from './pictures.ts'
import { GOAL_X1, GOAL_X2, type Place, TABLE_H } from './table.ts'

/** In a match the strip shows the scores. */
const scoreOf = (isOwn: boolean) =>
  document.querySelector(`.mp-strip-row.${isOwn ? 'own' : 'peer'} .mp-score`) ??
  byId(isOwn ? 'hostScore' : 'rivalScore')
const middleOf = (element: Element): Place => {
  const { x, y, width, height } = element.getBoundingClientRect()
  return { x: x + width / 2, y: y + height / 2 }
}

/** What the lake makes of a match: with every own goal the sky burns a little brighter. */
export function show(game: Game, onPage: (place: Place) => Place) {
  const lake = world(drawPlayLake)
  const above = effects()
  /** The disc alone: a flight has a light of its own. */
  const puck = picture(24, 24, surface => {
    // The sprite is 2 * (11 + 26) = 74 wide and is drawn from -25, so the small picture cuts off
    // its light and keeps the disc.
    const { image, size } = makeDisc(11, PUCK_COLOR, 2)
    surface.drawImage(image, 12 - size / 2, 12 - size / 2, size, size)
  })
  const glow = () =>
    document.documentElement.style.setProperty('--sky', String((0.6 * game.scoreHost) / WIN_GOALS))

  return {
    begin() {
      above.clear()
      lake.stayLit(false)
      glow()
    },
    scored(isOwn: boolean) {
      // Reads the score from `game`, so the goal must be counted before `scored` is called.
      glow()
      lake.light(isOwn ? 1 : 0.3)
      // An own goal falls at the top end of the table, the rival's at the bottom.
      const [left, right] = [GOAL_X1, GOAL_X2].map(x => onPage({ x, y: isOwn ? 0 : TABLE_H })) as [
        Place,
        Place,
      ]
      const colour = isOwn ? colours.own : colours.rival
      const width = right.x - left.x
      above.beam({ x: left.x, y: left.y - 9, width, height: 18 }, colour)
      above.fly({
        what: puck,
        width: 24,
        height: 24,
        from: { x: left.x + width / 2, y: left.y },
        to: middleOf(scoreOf(isOwn)),
        colour,
      })
      above.sparks({ x: left.x + width / 2, y: left.y }, colour, isOwn ? 30 : 14, isOwn ? 150 : 80)
    },
    end: () => lake.stayLit(true),
    recolour: lake.redraw,
  }
}
