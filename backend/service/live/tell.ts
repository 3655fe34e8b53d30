import type { ServerEvents } from '#core/records/events.ts'
import type { LiveNotice } from '#core/records/live.ts'
import { slot } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { isBlocked } from '../blocks.ts'
import { isShownTo } from './audience.ts'
import type { Live } from './live.ts'

export const about = ({ id }: Live): LiveNotice => ({ session_id: id })

/** Sample hosts hear by their connection's name what a window would. */
export const earsOf = slot(() => new Map<string, (event: keyof ServerEvents, payload: unknown) => void>())

/** Tells everybody who is in the room, or only that person's windows there. */
export function tellRoom<Event extends keyof ServerEvents>(
  world: World,
  { members }: Live,
  event: Event,
  payload: ServerEvents[Event],
  only?: Person,
) {
  for (const [connection, { person }] of members)
    if (!only || person === only) {
      world.emitTo(connection, event, payload)
      earsOf(world).get(connection)?.(event, payload)
    }
}

/** Tells the room what somebody does there, except people between whom and them there is a block. */
export function tellRoomOf<Event extends keyof ServerEvents>(
  world: World,
  live: Live,
  from: Person,
  event: Event,
  payload: ServerEvents[Event],
) {
  for (const person of new Set([...live.members.values()].map(({ person }) => person)))
    if (!isBlocked(world, person, from)) tellRoom(world, live, event, payload, person)
}

/** Tells everybody who is in the room, or finds the session in their list. */
export function tellList<Event extends keyof ServerEvents>(
  world: World,
  live: Live,
  event: Event,
  payload: ServerEvents[Event],
) {
  const inRoom = new Set([...live.members.values()].map(({ person }) => person))
  for (const person of world.people)
    if (world.online(person) && (inRoom.has(person) || isShownTo(world, person, live)))
      world.emit(person, event, payload)
}
