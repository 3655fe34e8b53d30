import type { GamePlayer } from '#core/globals/games.ts'
import {
  type Cells,
  emptyCells,
  maxTile,
  movesAvailable,
  type Slide,
  slide,
  spawnRandomTile,
} from './board.ts'

/** From here on a board is won. */
const GOAL = 2048

export interface Player extends GamePlayer {
  state: {
    cells: Cells
    /** No move is left. */
    gameOver: boolean
    /** The goal is reached: it takes no further moves. */
    won: boolean
    /** They have given up: what they had reached counts no more. */
    hasLeft?: boolean
  }
}

/** Puts somebody of the roster before a new board with two tiles. */
export function spawnPlayer(given: GamePlayer, random = Math.random): Player {
  const cells = emptyCells()
  spawnRandomTile(cells, random)
  spawnRandomTile(cells, random)
  return Object.assign(given, { score: 0, alive: true, state: { cells, gameOver: false, won: false } })
}

/** Whether a board is won or has no move left. */
export function rate(player: Player) {
  const { state } = player
  state.won = maxTile(state.cells) >= GOAL
  state.gameOver = !movesAvailable(state.cells)
  player.alive = !state.gameOver
}

/** One move and the new tile after it; nothing when the board refuses the move. */
export function applyMove(player: Player, move: string, random = Math.random): Slide | null {
  const { state } = player
  if (state.gameOver || state.won) return null
  const slid = slide(state.cells, move)
  if (!slid.moved) return null
  player.score += slid.scoreDelta
  spawnRandomTile(state.cells, random)
  rate(player)
  return slid
}

/** Who has most points first; then who has the larger tile, then the order of the roster. Who has left comes last. */
export const ranked = (players: Player[]): Player[] =>
  [...players].sort(
    ({ score, state }, other) =>
      Number(!!state.hasLeft) - Number(!!other.state.hasLeft) ||
      other.score - score ||
      maxTile(other.state.cells) - maxTile(state.cells),
  )
