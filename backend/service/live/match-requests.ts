import type { Person, World } from '../../world.ts'
import type { Live } from './live.ts'
import { runningLive, viewersOf } from './sessions.ts'
import { about, tellRoom } from './tell.ts'

/** Whose like each session's host has heard of. */
const asked = new WeakMap<Live, Set<Person>>()

/** A like from a room. To its host it is a request to match; one that made a match needs no answer. */
export function askToMatch(world: World, from: Person, to: Person, id: unknown, isMatch: boolean) {
  const live = runningLive(world, id)
  if (!live || (live.host !== to && live.host !== from)) return
  const known = asked.get(live) ?? new Set()
  asked.set(live, known)
  if (known.has(from)) return
  known.add(from)
  if (isMatch) live.sums.matches++
  if (live.host !== to || !viewersOf(live).has(from)) return
  live.sums.hearts++
  if (isMatch) return
  const interests = to.profile.interests ?? []
  tellRoom(
    world,
    live,
    'live:match_request_new',
    {
      ...about(live),
      sender_profile_secure_id: from.profile_secure_id,
      sender_nickname: from.profile.nick_name,
      sender_photo_url: from.profile.primary_photo_url ?? null,
      shared_interest_names: (from.profile.interests ?? []).filter(name => interests.includes(name)),
    },
    to,
  )
  tellRoom(world, live, 'live:match_request_sent_ack', about(live), from)
}
