import { HOUSE, PORCH, type Spot } from './maze.ts'
import { CENTER, isStopped, type Mover, tileOf } from './move.ts'

export type GhostId = 'blaze' | 'whisper' | 'drift' | 'mosey'
/** Waits in the house, walks out, roams the maze, or is eaten and on the way home. */
export const ghostStates = ['house', 'leaving', 'out', 'eyes'] as const
export type GhostState = (typeof ghostStates)[number]

export interface Ghost extends Mover {
  id: GhostId
  /** Of the body, and of its top. */
  color: string
  color2: string
  state: GhostState
  /** Seconds in the house since the last return. */
  releaseT: number
  /** The tile in whose middle it has chosen its way; it chooses once on each. */
  chosen: Spot | null
}

interface Kind extends Pick<Ghost, 'id' | 'color' | 'color2'> {
  start: Spot
  /** Where it goes while the ghosts scatter. */
  corner: Spot
  /** It leaves the house after so many eaten pellets of the level, or after so many seconds. */
  pellets: number
  seconds: number
}

/** Their order counts: the touch of the first one is the one that matters, and both players of a match list them so. */
export const GHOST_DEFS: readonly Kind[] = [
  {
    id: 'blaze',
    color: '#e23535',
    color2: '#ff7a7a',
    start: PORCH,
    corner: { r: 1, c: 15 },
    pellets: Number.POSITIVE_INFINITY,
    seconds: 9,
  },
  {
    id: 'whisper',
    color: '#f0569f',
    color2: '#ff9ed4',
    start: HOUSE[0]!,
    corner: { r: 1, c: 1 },
    pellets: 0,
    seconds: 0,
  },
  {
    id: 'drift',
    color: '#2bb8d9',
    color2: '#7df3ff',
    start: HOUSE[1]!,
    corner: { r: 21, c: 15 },
    pellets: 20,
    seconds: 6,
  },
  {
    id: 'mosey',
    color: '#f08c2e',
    color2: '#ffc37a',
    start: HOUSE[2]!,
    corner: { r: 21, c: 1 },
    pellets: 40,
    seconds: 9,
  },
]
export const kindOf = (id: GhostId) => GHOST_DEFS.find(kind => kind.id === id)!

/** The first one is out already and walks left. */
export const makeGhosts = (): Ghost[] =>
  GHOST_DEFS.map(({ id, color, color2, start }, n) => ({
    id,
    color,
    color2,
    ...start,
    dr: 0,
    dc: n ? 0 : -1,
    state: n ? 'house' : 'out',
    releaseT: 0,
    chosen: null,
  }))

/** Tiles from the middle of its tile; below 0 when that lies behind. */
const beforeMiddle = (ghost: Ghost) => {
  const { r, c } = tileOf(ghost)
  return (r - ghost.r) * ghost.dr + (c - ghost.c) * ghost.dc
}

/**
 * It stands in the middle of a tile, or has just passed it, and has not chosen there yet. Choosing in every step near the
 * middle would hold back a slow ghost for ever.
 */
export function mustChoose(ghost: Ghost): boolean {
  if (isStopped(ghost)) return true
  const { r, c } = tileOf(ghost)
  return !(ghost.chosen?.r === r && ghost.chosen.c === c) && beforeMiddle(ghost) < CENTER
}

export function turnBack(ghost: Ghost) {
  ghost.dr = 0 - ghost.dr
  ghost.dc = 0 - ghost.dc
  // If it comes through the middle of this tile again, it chooses there again.
  ghost.chosen = beforeMiddle(ghost) > 0 ? null : tileOf(ghost)
}
