import type { Spot } from './maze.ts'
import type { Direction, Mover } from './move.ts'

export interface Player extends Mover {
  /** 0 alone and for the host of a match, 1 for the guest. */
  idx: number
  /** Stands above the opponent; empty for one's own player. */
  name: string
  /** Phase of the chewing. */
  mouth: number
  score: number
  lives: number
  /** False in a match once the last life is lost. */
  alive: boolean
  /** Ghosts eaten since the last power pellet. */
  chain: number
  /** The direction that was asked for last and has not been taken yet. */
  queuedDir: Direction | null
  /** Seconds until a player who was hit in a match is back. */
  respawnT: number
}

export const makePlayer = (spawn: Spot, idx = 0, name = ''): Player => ({
  ...spawn,
  dr: 0,
  dc: 0,
  idx,
  name,
  mouth: 0,
  score: 0,
  lives: 3,
  alive: true,
  chain: 0,
  queuedDir: null,
  respawnT: 0,
})

/** In the maze: moves, is hunted, can be touched. */
export const isInPlay = ({ alive, respawnT }: Player) => alive && respawnT <= 0
