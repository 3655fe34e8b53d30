import { type Grid, passable, type Spot } from './maze.ts'

/** One step to a neighbour; both 0 is standing still. */
export interface Direction {
  dr: number
  dc: number
}
export type Mover = Spot & Direction

export const UP: Direction = { dr: -1, dc: 0 }
export const DOWN: Direction = { dr: 1, dc: 0 }
export const LEFT: Direction = { dr: 0, dc: -1 }
export const RIGHT: Direction = { dr: 0, dc: 1 }
/** Where two ways are equally good, the earlier one is taken. */
export const DIRECTIONS = [UP, DOWN, LEFT, RIGHT]

/** Tiles a second. */
export const SPEED = { player: 7, ghost: 6.6, fright: 4.2, eyes: 14, tunnel: 3.3 }
const LEVEL_SPEEDUP = 0.04
const LEVEL_SPEEDUP_CAP = 0.24

export const levelSpeed = (base: number, level: number) =>
  base * (1 + Math.min(LEVEL_SPEEDUP_CAP, (level - 1) * LEVEL_SPEEDUP))

/** How near the middle of a tile is near enough to turn there. */
export const CENTER = 0.08
/** From the middle of somebody to the edge that meets a wall. */
const REACH = 0.45

export const tileOf = ({ r, c }: Spot): Spot => ({ r: Math.round(r), c: Math.round(c) })
export const isStopped = ({ dr, dc }: Direction) => !dr && !dc
export const isSame = (one: Direction, other: Direction) => one.dr === other.dr && one.dc === other.dc
export const isReverse = (one: Direction, other: Direction) =>
  !isStopped(one) && one.dr + other.dr === 0 && one.dc + other.dc === 0

export const atCenter = ({ r, c }: Spot) =>
  Math.abs(r - Math.round(r)) < CENTER && Math.abs(c - Math.round(c)) < CENTER

/** Moves on for `dt` seconds. A wall ends the movement in the middle of the last open tile. */
export function stepEntity(grid: Grid, mover: Mover, speed: number, dt: number, homed = false) {
  const cols = grid[0]!.length
  const r = mover.r + mover.dr * speed * dt
  let c = mover.c + mover.dc * speed * dt
  if (c < -0.5) c = cols - 0.51
  else if (c > cols - 0.5) c = -0.49
  if (passable(grid, Math.round(r + REACH * mover.dr), Math.round(c + REACH * mover.dc), homed))
    Object.assign(mover, { r, c })
  else Object.assign(mover, tileOf(mover), { dr: 0, dc: 0 })
}

/**
 * Turns a player as wanted, in the middle of a tile with an open side there, or back at any time. Tells whether the wish
 * is done with; until then it is tried again at every step.
 */
export function consumeInput(grid: Grid, player: Mover, wanted: Direction): boolean {
  // A key that is held down must not draw the player back to the middle again and again.
  if (isSame(player, wanted)) return true
  const centered = atCenter(player)
  if (!centered && !isStopped(player) && !isReverse(player, wanted)) return false
  const tile = tileOf(player)
  if (!passable(grid, tile.r + wanted.dr, tile.c + wanted.dc)) return false
  Object.assign(player, centered && tile, { dr: wanted.dr, dc: wanted.dc })
  return true
}
