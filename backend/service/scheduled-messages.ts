/*
 * Holds messages back until their time and then sends them. Each waits in a map by id together
 * with the function that cancels its timer. It leaves the map either when the timer fires or when
 * its sender calls it off.
 */
import type { ScheduledMessage } from '#core/records/chat.ts'
import { refuse, slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { isBlocked } from './blocks.ts'
import { write } from './messages.ts'

const MINUTE = 60_000
const SOONEST = 5 * MINUTE
const LATEST = 31 * 24 * 60 * MINUTE

interface Kept extends ScheduledMessage {
  from: Person
  to: Person
  callOff: () => void
}
const scheduledOf = slot(() => new Map<number, Kept>())

const shown = ({ scheduled_message_id, content, scheduled_at }: Kept): ScheduledMessage => ({
  scheduled_message_id,
  content,
  scheduled_at,
})

export function schedule(world: World, from: Person, to: Person, content: string, when: string) {
  const ahead = Date.parse(when) - world.now()
  // An unreadable date gives NaN, which fails both comparisons and is refused here.
  if (!(ahead >= SOONEST && ahead <= LATEST))
    throw refuse(400, 'Choose a time between 5 minutes and 30 days ahead.')
  const scheduled_message_id = world.newId()
  const callOff = world.after(ahead, () => {
    scheduledOf(world).delete(scheduled_message_id)
    // Blocks are looked up at sending time, since one may have come about meanwhile; the message
    // is then dropped without notice.
    if (!isBlocked(world, from, to)) write(world, from, to, { content })
  })
  const kept = {
    scheduled_message_id,
    content,
    scheduled_at: new Date(when).toISOString(),
    from,
    to,
    callOff,
  }
  scheduledOf(world).set(scheduled_message_id, kept)
  return shown(kept)
}

export const scheduledFor = (world: World, from: Person, to: Person | undefined): ScheduledMessage[] =>
  [...scheduledOf(world).values()].filter(kept => kept.from === from && kept.to === to).map(shown)

export function callOff(world: World, me: Person, id: number) {
  const kept = scheduledOf(world).get(id)
  // An unknown id and somebody else's message get the same answer.
  if (kept?.from !== me) throw refuse(404, 'This message is no longer scheduled.')
  kept.callOff()
  scheduledOf(world).delete(id)
}
