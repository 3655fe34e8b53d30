/*
 * Carries requests to a party from asking to an answer. Hosts answer through `answerRequest`,
 * while `answerAsHost` does it on a timer for hosts of the crowd; both end in `decide`, which sets
 * the status and tells both sides. A refusal also returns the gift and lets `moveUp` fill the
 * place from the waitlist, which may start the timer again. The shared state is the `status` of
 * each request, from which free places are counted anew each time.
 */
import type { PartyJoinRequest } from '#core/records/parties.ts'
import { refuse } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { isBlocked } from '../blocks.ts'
import { notify } from '../notices.ts'
import { isUnpaid, refund } from './entry-gifts.ts'
import {
  freePlaces,
  hostedBy,
  isOver,
  type JoinRequest,
  type KeptParty,
  partiesOf,
  withStatus,
} from './kept.ts'

/** After so long, hosts whom nobody signs in as say yes. */
const HOST_THINKS = 20_000

/**
 * The words become part of event names and notice types in `decide`, so changing one changes what
 * clients receive.
 */
type Answer = 'approved' | 'declined'

const about = ({ party_id }: KeptParty) => ({ resource_type: 'party' as const, resource_id: party_id })

/** What the host has to decide comes first. */
export function requestsTo(world: World, me: Person, id: unknown): PartyJoinRequest[] {
  const order = ['pending', 'waitlist', 'invited', 'approved', 'declined']
  // `filter` makes a new array, so sorting leaves `party.requests` in its own order, on which the
  // waitlist depends.
  return hostedBy(world, me, id)
    .requests.filter(({ by }) => !isBlocked(world, me, by))
    .sort((a, b) => order.indexOf(a.status) - order.indexOf(b.status) || a.at - b.at)
    .map(({ request_id, by, message, status }) => ({
      request_id,
      requester_nickname: by.profile.nick_name,
      request_message: message,
      status,
    }))
}

export function tellHost(world: World, party: KeptParty, { by }: JoinRequest) {
  world.emit(party.host, 'party_join_request_received', undefined)
  notify(world, party.host, {
    type: 'party_join_requested',
    title: `${by.profile.nick_name} would like to come`,
    body: party.details.party_title,
    ...about(party),
    from: by,
  })
}

export function answerRequest(world: World, me: Person, id: number, answer: Answer) {
  const party = partiesOf(world).find(
    ({ host, isCancelled, requests }) =>
      host === me && !isCancelled && requests.some(({ request_id }) => request_id === id),
  )
  const request = party?.requests.find(({ request_id }) => request_id === id)
  if (!party || !request) throw refuse(404, 'This request was taken back.')
  // The first answer may have got lost.
  if (request.status === answer) return
  // Somebody on the waitlist can be answered directly, too. A different answer after the first one
  // ends here.
  if (request.status !== 'pending' && request.status !== 'waitlist')
    throw refuse(409, 'This request was answered already.')
  if (answer === 'approved' && isUnpaid(party, request))
    throw refuse(409, `${request.by.profile.nick_name} has not sent the entry gift yet.`)
  if (answer === 'approved' && !freePlaces(party)) throw refuse(409, 'Your party is full.')
  decide(world, party, request, answer)
}

function decide(world: World, party: KeptParty, request: JoinRequest, answer: Answer) {
  // Set before anything else, because `moveUp` below counts places by status.
  request.status = answer
  // The host's other devices count one request less.
  for (const person of [party.host, request.by]) world.emit(person, `party_join_request_${answer}`, undefined)
  notify(world, request.by, {
    type: `party_join_${answer}`,
    title: answer === 'approved' ? 'You are on the list' : 'Not this time',
    body: party.details.party_title,
    ...about(party),
    from: party.host,
  })
  if (answer === 'approved') return
  refund(world, request)
  moveUp(world, party)
}

/** Those who wait move up as places come free: the host can then approve them. */
export function moveUp(world: World, party: KeptParty) {
  // Each pending request holds a place: with room for 10, 7 approved and 2 pending, one person
  // moves up. Without a limit this is infinite and `slice` takes everybody.
  const free = Math.max(0, freePlaces(party) - withStatus(party, 'pending').length)
  for (const request of withStatus(party, 'waitlist').slice(0, free)) {
    request.status = 'pending'
    notify(world, request.by, {
      type: 'party_invitation',
      title: 'A place has come free',
      body: `${party.details.party_title}: the host can now approve your request.`,
      ...about(party),
      from: party.host,
    })
    tellHost(world, party, request)
    answerAsHost(world, party)
  }
}

/** Nobody signs in as the many who fill searches: as hosts they say yes by themselves, so that newcomers get in. */
export function answerAsHost(world: World, party: KeptParty) {
  // Hosts outside the crowd answer for themselves through `answerRequest`.
  if (!party.host.crowd) return
  world.after(HOST_THINKS, () => {
    // Everything is looked up after the wait, as the party may have been cancelled, moved or
    // filled meanwhile.
    if (party.isCancelled || isOver(world, party)) return
    // Unpaid requests stay pending; `payEntryGift` starts this wait again once the gift is there.
    const ready = withStatus(party, 'pending').filter(request => !isUnpaid(party, request))
    // The places are counted once, before the first approval: with 2 free and 3 ready, the first
    // two get in and the third stays pending.
    for (const request of ready.slice(0, freePlaces(party))) decide(world, party, request, 'approved')
  })
}
