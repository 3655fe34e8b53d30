/*
 * Maps each action to its move on the player and gives a cue only after a move, turn or step down
 * that succeeded. `playing` is asked at every call, so the returned function can stay bound
 * between runs.
 */
import { hardDrop, softDrop, tryHold, tryMove, tryRotate } from './moves.ts'
import type { Player } from './player.ts'

export type Action = 'left' | 'right' | 'down' | 'turn' | 'turnBack' | 'hold' | 'drop'

/** What a player can do, by key, button or finger. Nothing happens unless the run plays. */
export function actions(player: Player, playing: () => boolean, cue: (name: 'move' | 'rotate') => void) {
  const all: Record<Action, () => void> = {
    left: () => tryMove(player, -1) && cue('move'),
    right: () => tryMove(player, 1) && cue('move'),
    down() {
      if (!softDrop(player)) return
      // Gravity counts from zero again, so the next row by itself comes a full interval after this
      // step.
      player.lastDrop = 0
      cue('move')
    },
    turn: () => tryRotate(player, 1) && cue('rotate'),
    turnBack: () => tryRotate(player, -1) && cue('rotate'),
    hold: () => tryHold(player),
    drop: () => hardDrop(player),
  }
  return (action: Action) => {
    if (playing()) all[action]()
  }
}
