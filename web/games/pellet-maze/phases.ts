import type { Game } from './game.ts'
import { turnBack } from './ghosts.ts'

/** Seconds of scattering and hunting in turn; the last hunt never ends. */
const SCATTER_TABLE = [7, 20, 7, 20, 5, 20, 5, Number.POSITIVE_INFINITY]
const SHORTEST = 3

export const globalMode = ({ phase }: Pick<Game, 'phase'>) => (phase.idx % 2 ? 'chase' : 'scatter')

function phaseSeconds({ phase, level }: Game): number {
  const shorter = globalMode({ phase }) === 'scatter' ? Math.min(4, level - 1) : 0
  return Math.max(SHORTEST, SCATTER_TABLE[phase.idx]! - shorter)
}

/** The clock of the phases stands still while the ghosts are frightened. */
export function advancePhase(game: Game, dt: number) {
  if (game.fright > 0) {
    game.fright = Math.max(0, game.fright - dt)
    if (!game.fright) game.happens.frightOver?.()
    return
  }
  game.phase.t += dt
  if (game.phase.t < phaseSeconds(game)) return
  game.phase = { idx: game.phase.idx + 1, t: 0 }
  for (const ghost of game.ghosts) if (ghost.state === 'out') turnBack(ghost)
}
