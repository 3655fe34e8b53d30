import type { ServerEvents } from '#core/records/events.ts'
import { dismiss } from '../../stand-ins/media/door.ts'
import type { Person, World } from '../../world.ts'
import { isBlocked } from '../blocks.ts'
import { count, waitFor } from '../limits.ts'
import { isVerifiedGuest, whyNot } from './audience.ts'
import { type Live, OVER } from './live.ts'
import { hear, isHostThere } from './presence.ts'
import { findLive, livesOf, runningLive, viewersOf } from './sessions.ts'
import { lowerHand, vacate } from './stage.ts'
import { about, tellList } from './tell.ts'

/** How often somebody is announced in a room: who comes and goes all the time would fill its chat. */
const ANNOUNCED = { most: 3, seconds: 60 }

function tellCount(world: World, live: Live) {
  const count = viewersOf(live).size
  live.sums.peak = Math.max(live.sums.peak, count)
  tellList(world, live, 'live:viewer_count', { ...about(live), count })
}

/**
 * Comes into a room. Both rooms of a client ask again after every reconnect, and going live asks twice: whoever is in
 * it already is answered, and that is all.
 */
export function join(world: World, me: Person, id: unknown, connection: string) {
  const live = runningLive(world, id)
  const ack = (answer: Partial<ServerEvents['live:join_ack']>) =>
    world.emitTo(connection, 'live:join_ack', {
      session_id: live?.id ?? (Number(id) || undefined),
      verified_guest: isVerifiedGuest(me),
      ...answer,
    })
  if (!live) return ack({ status: 'rejected', error: OVER, host_online: true })
  if (live.host === me) beat(world, live)
  const host_online = isHostThere(world, live)
  const error = whyNot(world, me, live)
  if (error) return ack({ status: 'rejected', error, host_online: true })
  if (!host_online) {
    live.waiting.set(connection, me)
    return ack({
      status: 'rejected',
      error: `${live.host.profile.nick_name} is away for a moment.`,
      host_online,
    })
  }
  const isNew = me !== live.host && !viewersOf(live).has(me)
  live.waiting.delete(connection)
  if (!live.members.has(connection)) live.members.set(connection, { person: me, at: world.now() })
  ack({ status: 'joined', host_online })
  // Who comes during a break would wait for a picture otherwise.
  if (live.pausedAt && me !== live.host) world.emitTo(connection, 'live:session_paused', about(live))
  if (!isNew) return
  announce(world, live, me)
  tellCount(world, live)
}

function announce(world: World, live: Live, me: Person) {
  const limit = { what: `comes ${live.id} ${me.user_id}`, ...ANNOUNCED }
  if (waitFor(world, limit)) return
  count(world, limit)
  const joined = {
    ...about(live),
    viewer_nickname: me.profile.nick_name,
    verified_guest: isVerifiedGuest(me),
    feed_only: false,
  }
  for (const [other, { person }] of live.members)
    if (person !== me && !isBlocked(world, person, me)) world.emitTo(other, 'live:viewer_joined', joined)
}

/** The host is there: those who came meanwhile get in. */
export function beat(world: World, live: Live) {
  hear(world, live)
  for (const [connection, person] of live.waiting) join(world, person, live.id, connection)
}

/** Who has blocked somebody, or was blocked, is not in the same room with them any more. */
export function part(world: World, a: Person, b: Person) {
  const rooms = livesOf(world).filter(({ endedAt, host }) => !endedAt && (host === a || host === b))
  for (const live of rooms)
    for (const [connection, { person }] of [...live.members]) {
      if (person === live.host || (person !== a && person !== b)) continue
      leave(world, live.id, connection)
      const gone = { ...about(live), status: 'rejected', error: OVER, host_online: true }
      world.emitTo(connection, 'live:join_ack', gone)
      dismiss(world, live.id, person)
    }
}

function goOut(world: World, live: Live, connection: string, isLost: boolean) {
  live.waiting.delete(connection)
  const member = live.members.get(connection)
  if (!member) return
  live.members.delete(connection)
  const { person } = member
  if (person === live.host || viewersOf(live).has(person)) return
  lowerHand(world, person, live.id)
  vacate(world, live, person, isLost)
  if (!live.endedAt) tellCount(world, live)
}

export function leave(world: World, id: unknown, connection: string) {
  const live = findLive(world, id)
  if (live) goOut(world, live, connection, false)
}

/** A connection is gone, and with it that person's place in every room. */
export function lose(world: World, connection: string) {
  for (const live of livesOf(world)) goOut(world, live, connection, true)
}
