import type { Player } from './chicken.ts'
import { columns, columnX, hasTree, isBusy, type Road } from './road.ts'

/** A bot waits while a vehicle of the next lane is nearer than this. */
const DANGER = { car: 170, truck: 260 }

/** What a bot does next. It never looks at the lane that it stands in. */
export function botDecide(
  { alive, state }: Player,
  { lanes }: Road,
  random = Math.random,
): string | undefined {
  if (!alive || state.moves.length) return
  const ahead = lanes[state.lane + 1]
  if (!ahead) return
  const aside = state.column < columns - 1 ? 'right' : 'left'
  if (isBusy(ahead)) {
    const x = columnX(state.column) + state.slotOffset
    if (ahead.vehicles.some(vehicle => Math.abs(vehicle.x - x) < DANGER[ahead.type]))
      return random() < 0.35 ? aside : undefined
  }
  return hasTree(ahead, state.column) ? aside : 'up'
}
