import type { PresenceStatus } from '#core/records/discovery.ts'
import type { Person, World } from '../world.ts'

const MINUTE = 60_000

/** The crowd never connects; some of it pretends to be there, the others were at some time of the last weeks. */
const minutesAway = ({ crowd, user_id }: Person) =>
  crowd && user_id % 5 === 0 ? 0 : ((user_id * 7919) % 97) ** 2 * 3 + 5

export function activityOf(world: World, person: Person) {
  const online = world.online(person) || minutesAway(person) === 0
  const away = online ? 0 : minutesAway(person) * MINUTE
  return { online, last: world.now() - away }
}

/** What others may know of whether somebody is there. */
export function presenceOf(world: World, person: Person): PresenceStatus {
  const { profile_secure_id, settings } = person
  if (!settings.show_online_status) return { profile_secure_id, status: 'offline', online: false }
  const { online, last } = activityOf(world, person)
  return {
    profile_secure_id,
    status: online ? 'online' : 'offline',
    online,
    last_active: new Date(last).toISOString(),
  }
}
