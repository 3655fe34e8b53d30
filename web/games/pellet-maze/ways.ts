import { type Grid, passable, type Spot } from './maze.ts'
import { DIRECTIONS, type Direction, tileOf } from './move.ts'

/** Steps from every tile to the nearest goal; Infinity where no way leads. */
export type Distances = number[][]

const wrap = (grid: Grid, c: number) => (c + grid[0]!.length) % grid[0]!.length

export function distancesTo(grid: Grid, goals: Spot[], homed = false): Distances {
  const steps = grid.map(row => row.map(() => Number.POSITIVE_INFINITY))
  let edge = goals.map(tileOf).map(({ r, c }) => ({ r, c: wrap(grid, c) }))
  for (const { r, c } of edge) steps[r]![c] = 0
  for (let far = 1; edge.length; far++) {
    const next: Spot[] = []
    for (const from of edge)
      for (const { dr, dc } of DIRECTIONS) {
        const [r, c] = [from.r + dr, wrap(grid, from.c + dc)]
        if (!passable(grid, r, c, homed) || steps[r]![c]! <= far) continue
        steps[r]![c] = far
        next.push({ r, c })
      }
    edge = next
  }
  return steps
}

/** How far the neighbour on that side is from the goals. */
export const beyond = (grid: Grid, steps: Distances, { r, c }: Spot, { dr, dc }: Direction) =>
  steps[r + dr]?.[wrap(grid, c + dc)] ?? Number.POSITIVE_INFINITY
