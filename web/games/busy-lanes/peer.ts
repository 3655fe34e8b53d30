import { num, readScore } from '../kit/numbers.ts'
import { enqueue, type Player, place } from './chicken.ts'
import { columns, type Lane } from './road.ts'

/** More hops than this can't wait: they come too late to matter. */
const MOST_WAITING = 20
/** Lanes that an opponent can be ahead of this road's end. */
const AHEAD = 200

/** A place on the board; nothing for whatever else was sent. */
function whole(value: unknown, most: number): number | undefined {
  const number = num(value, -1)
  return Number.isInteger(number) && number >= 0 && number <= most ? number : undefined
}

/** One hop of the opponent, from the tile that they sent with it. */
export function hearHop(player: Player, payload: unknown, lanes: Lane[], now: number) {
  const { dir, lane, col } = (payload ?? {}) as Record<string, unknown>
  const { state, alive } = player
  if (!alive || typeof dir !== 'string' || state.moves.length >= MOST_WAITING) return
  enqueue(state, dir, now)
  // While others wait it is still on its way there.
  if (state.moves.length > 1) return
  const at = [whole(lane, lanes.length - 1 + AHEAD), whole(col, columns - 1)] as const
  if (at[0] !== undefined && at[1] !== undefined) place(state, at[0], at[1])
}

export function hearScore(player: Player, score: unknown) {
  if (player.alive) player.score = Math.max(0, readScore(score))
}
