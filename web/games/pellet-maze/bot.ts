import { type Grid, isFood, type Spot } from './maze.ts'
import { DIRECTIONS, type Direction, tileOf } from './move.ts'
import { beyond, distancesTo } from './ways.ts'

const FAR = 99
/** Nearer than so many tiles, a ghost is all that counts. */
const SAFE = 5

const nearest = (steps: number) => Math.min(steps, FAR)

/**
 * A careful player, in the lobby and in tests: goes for what can be eaten, pellets or ghosts, and keeps away from ghosts
 * that hunt.
 */
export function steer(grid: Grid, from: Spot, hunters: Spot[], prey: Spot[] = []): Direction {
  const tile = tileOf(from)
  const food = grid.flatMap((row, r) => row.flatMap((code, c) => (isFood(code) ? [{ r, c }] : [])))
  const toFood = distancesTo(grid, food)
  const toPrey = distancesTo(grid, prey)
  const toHunters = distancesTo(grid, hunters)
  const worth = (way: Direction) => {
    const danger = nearest(beyond(grid, toHunters, tile, way))
    const meal = Math.min(
      nearest(beyond(grid, toFood, tile, way)),
      nearest(beyond(grid, toPrey, tile, way)) / 2,
    )
    return (danger < SAFE ? 20 * (danger - SAFE) : 0) - meal
  }
  const open = DIRECTIONS.filter(way => beyond(grid, toFood, tile, way) < Number.POSITIVE_INFINITY)
  return open.reduce((one, other) => (worth(other) > worth(one) ? other : one), open[0] ?? DIRECTIONS[0]!)
}
