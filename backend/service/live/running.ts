/*
 * Starts a session, pauses it and takes it up again. Each step changes the Live object first, then
 * sets the timer that may end it, and tells others last, so that they hear of a state that already
 * holds.
 */
import { LONGEST_LINE, LONGEST_TAG, MOST_TAGS } from '#core/live/wish.ts'
import type { LiveSessionCreateRequest } from '#core/records/live.ts'
import { refuse } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { needGate } from '../gates.ts'
import { count, rateLimited, waitFor } from '../limits.ts'
import { type Live, newLive, OVER } from './live.ts'
import { watch } from './presence.ts'
import { recordOf } from './record.ts'
import { beat } from './room.ts'
import { hostedBy, livesOf, ownLive } from './sessions.ts'
import { about, tellList, tellRoom } from './tell.ts'

const FORMATS = ['solo', 'multi', 'audio', 'date']
const AUDIENCES = ['public', 'verified', 'matches', 'friends', 'private']

function check(wish: LiveSessionCreateRequest) {
  if (!FORMATS.includes(wish.format)) throw refuse(422, 'Choose a format from the list.')
  if (!AUDIENCES.includes(wish.audience_type)) throw refuse(422, 'Choose who may join.')
  if ((wish.title?.length ?? 0) > LONGEST_LINE) throw refuse(422, 'The title is too long.')
  // An empty tag is refused like one that is too long, with the same message.
  if (wish.tags.length > MOST_TAGS || wish.tags.some(tag => !tag || tag.length > LONGEST_TAG))
    throw refuse(422, 'Up to three short tags, please.')
}

export function goLive(world: World, host: Person, wish: LiveSessionCreateRequest): Live {
  needGate(host, 'go_live')
  if (hostedBy(world, host)) throw refuse(409, 'You already have an active live session.')
  check(wish)
  const limit = { what: `live ${host.user_id}`, most: 10, seconds: 600 }
  const wait = waitFor(world, limit)
  if (wait) throw rateLimited(wait, 'Too many sessions started.')
  // Counted after every check has passed, so a refused wish uses up none of the ten starts in 600
  // s.
  count(world, limit)
  const live = newLive(world, { host, wish })
  livesOf(world).push(live)
  watch(world, live)
  tellList(world, live, 'live:session_started', recordOf(world, live))
  return live
}

function running(world: World, me: Person, id: unknown): Live {
  const live = ownLive(world, me, id)
  if (live.endedAt) throw refuse(409, OVER)
  return live
}

export function pause(world: World, me: Person, id: unknown): Live {
  const live = running(world, me, id)
  // A second pause keeps the first pausedAt, so asking again doesn't lengthen the break.
  if (live.pausedAt) return live
  live.pausedAt = world.now()
  // Has to follow the line above: watch reads pausedAt to choose 300 s of break over 120 s of
  // silence.
  watch(world, live)
  tellRoom(world, live, 'live:session_paused', about(live))
  return live
}

export function resume(world: World, me: Person, id: unknown): Live {
  const live = running(world, me, id)
  if (!live.pausedAt) return live
  // Cleared before the beat, whose watch would otherwise keep the limit of the break. The beat
  // also lets in those who are waiting.
  live.pausedAt = undefined
  beat(world, live)
  tellRoom(world, live, 'live:session_resumed', about(live))
  return live
}
