import type { PresenceStatus } from '#core/records/discovery.ts'
import type { ServerEvents } from '#core/records/events.ts'
import { slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { isBlocked } from './blocks.ts'

const MINUTE = 60_000

/**
 * The crowd never connects; some of it pretends to be there, the others were at some time of the last weeks. Those who
 * can sign in have just been here: they write to each other.
 */
function minutesAway({ crowd, user_id }: Person): number {
  if (!crowd) return 7
  return user_id % 5 === 0 ? 0 : ((user_id * 7919) % 97) ** 2 * 3 + 5
}

/** Until when somebody without a window is there all the same: they have come to answer a message. */
const visitsOf = slot(() => new Map<Person, number>())
const VISIT = 3 * MINUTE

export function activityOf(world: World, person: Person) {
  const now = world.now()
  const visit = visitsOf(world).get(person) ?? 0
  const online = world.online(person) || minutesAway(person) === 0 || visit > now
  const last = online ? now : Math.max(visit, now - minutesAway(person) * MINUTE)
  return { online, last }
}

/** Tells that somebody comes or goes, to those who may know it. */
export function tellPresence(world: World, person: Person, change: ServerEvents['user_status_changed']) {
  if (!person.settings.show_online_status) return
  for (const other of world.people)
    if (world.online(other) && !isBlocked(world, person, other))
      world.emit(other, 'user_status_changed', change)
}

/** Somebody looks in for a moment, and others see it. */
export function comeBy(world: World, person: Person) {
  const visits = visitsOf(world)
  const wasThere = activityOf(world, person).online
  const end = world.now() + VISIT
  visits.set(person, end)
  const tell = () => {
    const presence = presenceOf(world, person, person)
    tellPresence(world, person, { user_id: person.user_id, ...presence, last_seen: presence.last_active })
  }
  if (!wasThere) tell()
  world.after(VISIT, () => visits.get(person) === end && tell())
}

/** What the viewer may know of whether somebody is there. */
export function presenceOf(world: World, person: Person, viewer: Person): PresenceStatus {
  const { profile_secure_id, settings } = person
  if (!settings.show_online_status || isBlocked(world, person, viewer))
    return { profile_secure_id, status: 'offline', online: false }
  const { online, last } = activityOf(world, person)
  return {
    profile_secure_id,
    status: online ? 'online' : 'offline',
    online,
    last_active: new Date(last).toISOString(),
  }
}
