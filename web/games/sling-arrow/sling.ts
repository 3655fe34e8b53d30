import type { Point } from '../kit/effects.ts'
import type { Player } from './players.ts'

export const FORK_W = 15
export const FORK_H = 30

/** Where the slings stand, in parts of the field's width, by the number of players. */
const PLACES = [[0.5], [0.5, 0.82], [0.5, 0.18, 0.82], [0.5, 0.15, 0.72, 0.88]]

export interface Sling {
  base: Point
  left: Point
  right: Point
  /** Where the arrow rests and every shot begins. */
  peak: Point
}
export const getSling = ({ slingX: x, slingY: y }: Player): Sling => ({
  base: { x, y },
  left: { x: x - FORK_W, y: y - FORK_H },
  right: { x: x + FORK_W, y: y - FORK_H },
  peak: { x, y: y - 27 },
})

/** For a new level, and when the window changes: a drawn band keeps its aim. */
export function repositionSlings(players: Player[], width: number, height: number) {
  players.forEach((player, n) => {
    const [x, y] = [PLACES[players.length - 1]![n]! * width, 0.845 * height]
    const pull = player.drag.pullPos
    if (pull) player.drag.pullPos = { x: pull.x + x - player.slingX, y: pull.y + y - player.slingY }
    Object.assign(player, { slingX: x, slingY: y })
  })
}
