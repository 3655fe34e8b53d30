import { effects } from '../kit/effects.ts'
import { world } from '../kit/world.ts'
import type { Board } from './board.ts'
import { drawPlayFair } from './fair.ts'
import type { Game } from './game.ts'
import type { Ghost } from './ghosts.ts'

/** The fair wakes up in so many steps while the maze is being eaten. */
const STEPS = 4

/** What the place around the maze makes of a run. */
export function show(game: Game, maze: Board) {
  const place = world(drawPlayFair)
  const above = effects()
  let [fright, woken] = [0, 0]

  return {
    begin() {
      place.stayLit(false)
      above.clear()
    },
    /** In every frame of play: lamps go on with the eaten pellets, all of them when the hunt turns round. */
    follow() {
      if (game.fright > fright) {
        place.light()
        maze.flare()
      }
      fright = game.fright
      const now = Math.floor((STEPS * game.pelletsEaten) / game.pelletsTotal) / STEPS
      if (now === woken) return
      woken = now
      document.documentElement.style.setProperty('--woken', String(0.8 * woken))
    },
    caught(ghost: Ghost) {
      above.sparks(maze.onPage(ghost), ghost.color2, 18, 90)
      maze.fun.burst(ghost, ghost.color, 14)
    },
    cleared() {
      place.light()
      maze.flare(4)
    },
    end: () => place.stayLit(true),
  }
}
