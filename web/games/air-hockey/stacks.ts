import type { DrawScores } from '#core/globals/games.ts'
import { wholeNum } from '../kit/numbers.ts'
import { colours } from './colours.ts'
import { WIN_GOALS } from './game.ts'
import { drawHalo, drawMallet, drawPuck, PUCK_HIGH } from './solids.ts'

const SLANT = 0.34

/** The score is a pile of the pucks that went in; who shot them stands on top. */
export const drawStacks: DrawScores = (surface, width, height, given) => {
  const scores = given.map(score => wholeNum(score, 0, WIN_GOALS))
  const isDuel = scores.length > 1
  const most = Math.max(...scores)
  const r = Math.min(0.2 * width, 0.19 * height, 120)
  const ground = height - 30 - r
  return scores.map((score, n) => {
    const x = width / 2 + (isDuel ? (n ? 1.2 : -1.2) * r : 0)
    const colour = n ? colours.rival : colours.own
    const size = (score === most ? 1.3 : 1.05) * r
    // Seven of them and a face fit at every height.
    const high = Math.min(PUCK_HIGH * r, (ground - 2.1 * r) / Math.max(1, most))
    drawHalo(surface, x, ground, r, colour)
    for (let puck = 0; puck < score; puck++) drawPuck(surface, x, ground - puck * high, r, SLANT)
    const top = ground - score * high
    drawMallet(surface, x, top, 0.86 * r, colour, SLANT)
    const figure = { x, y: ground + 0.78 * r, size: 0.62 * r }
    return { x, y: top - 0.6 * r - 0.42 * size, size, figure }
  })
}
