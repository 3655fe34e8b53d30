/*
 * Handles paid requests for a session's spotlight. askVip charges the viewer and stores an open
 * request; from there it goes once, either to granted by grantVip or to returned with a refund by
 * returnVip. Requests are kept per world, while the current spotlight is kept per session and read
 * through isGold.
 */
import type { VipRequest } from '#core/records/live.ts'
import { refuse, slot } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { award } from '../trust.ts'
import { book } from '../wallet.ts'
import { type Live, OVER } from './live.ts'
import { runningLive, viewersOf } from './sessions.ts'
import { about, tellRoom } from './tell.ts'

export const VIP_COINS = 500
const LONGEST = 200
/** How long whoever was put into the spotlight stays there. */
const GOLD_SECONDS = 60
/** A host who grants so many in one session earns trust. */
const GENEROUS = 5

interface Kept extends VipRequest {
  id: number
  live: Live
  from: Person
  state: 'open' | 'granted' | 'returned'
}
const requestsOf = slot((): Kept[] => [])
const goldOf = new WeakMap<Live, { person: Person; until: number }>()

/**
 * Nothing clears an expired spotlight; the comparison with the clock ends it.
 */
export const isGold = (world: World, live: Live, person: Person) => {
  const gold = goldOf.get(live)
  return gold?.person === person && world.now() < gold.until
}

export function askVip(
  world: World,
  me: Person,
  id: unknown,
  { content, secret_note, client_id }: VipRequest,
) {
  // Looked up before any check or charge, so a repeated call costs nothing and gets the same id
  // even when the session has ended. Without a `client_id` each call counts as a new request.
  const first = requestsOf(world).find(each => client_id && each.client_id === client_id && each.from === me)
  if (first) return { spotlight_request_id: first.id }
  const live = runningLive(world, id)
  if (!live) throw refuse(404, OVER)
  if (!viewersOf(live).has(me)) throw refuse(403, 'Join the session first.')
  // Length is measured before trimming: 199 letters with two spaces around them make 201 and are
  // refused.
  if (!content.trim() || content.length > LONGEST) throw refuse(422, 'One to 200 characters, please.')
  if ((secret_note?.length ?? 0) > LONGEST) throw refuse(422, 'The note is too long.')
  // Charged after all the checks, so a refused request costs nothing, and before storing, so a
  // booking that throws leaves no request behind.
  book(world, me, { type: 'vip_request', coins: -VIP_COINS })
  const request: Kept = {
    id: world.newId(),
    live,
    from: me,
    state: 'open',
    content: content.trim(),
    secret_note,
    client_id,
  }
  requestsOf(world).push(request)
  return { spotlight_request_id: request.id }
}

export const openVip = (world: World, live: Live) =>
  requestsOf(world).filter(request => request.live === live && request.state === 'open')

export function grantVip(world: World, request: Kept) {
  if (request.state !== 'open') return
  request.state = 'granted'
  const { live, from, content, id } = request
  // A session has one spotlight: a new grant replaces the person there, even if their 60 seconds
  // aren't over.
  goldOf.set(live, { person: from, until: world.now() + GOLD_SECONDS * 1000 })
  tellRoom(world, live, 'live:vip_request_accepted', { content, spotlight_request_id: id })
  tellRoom(world, live, 'live:vip_chat_activated', {
    ...about(live),
    sender_profile_secure_id: from.profile_secure_id,
    sender_nickname: from.profile.nick_name,
    pin_duration_seconds: GOLD_SECONDS,
  })
  // The state was set above, so this request is counted. Granted requests never change state
  // again, so the count passes 5 once: the fifth grant earns the award, the sixth gives 6 and
  // earns none.
  const granted = requestsOf(world).filter(each => each.live === live && each.state === 'granted').length
  if (granted !== GENEROUS) return
  const { delta, new_score } = award(world, live.host, GENEROUS, 'live_requests')
  tellRoom(world, live, 'live:reputation_bonus', { delta, new_score }, live.host)
}

/** The coins go back to whoever asked. */
export function returnVip(world: World, request: Kept) {
  // Keeps a request from being refunded twice, or after it was granted.
  if (request.state !== 'open') return
  request.state = 'returned'
  book(world, request.from, { type: 'vip_refund', coins: VIP_COINS })
  world.emit(request.from, 'live:vip_request_dismissed', { spotlight_request_id: request.id })
}
