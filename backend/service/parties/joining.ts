/*
 * Takes people into parties and out again. A request starts as pending or on the waitlist, or
 * comes from an invitation, and each step here changes it or replaces it in `party.requests`.
 * Gifts, the host's answers and moving up are left to other modules, which read the same requests;
 * so a step has to change the list before it calls them. Repeated calls mostly report how things
 * stand instead of failing.
 */
import type { PartyInvitationReply, PartyJoinReply } from '#core/records/parties.ts'
import { refuse } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { needGate } from '../gates.ts'
import { answerAsHost, moveUp, tellHost } from './answers.ts'
import { isUnpaid, refund, takeGift } from './entry-gifts.ts'
import {
  freePlaces,
  isOver,
  type JoinRequest,
  type KeptParty,
  partiesOf,
  partyOf,
  requestOf,
  withStatus,
} from './kept.ts'

function replyFor(party: KeptParty, request: JoinRequest): PartyJoinReply {
  const { request_id, status, gift } = request
  // Counted from 0, and -1 for a request that does not wait. The first in line reads 1, and for
  // others the field is left out.
  const place = withStatus(party, 'waitlist').indexOf(request)
  return {
    request: { request_id, status, gift_sent: !!gift, ...(place >= 0 && { waitlist_position: place + 1 }) },
  }
}

/** What keeps somebody out, in words for them. */
function obstacle(world: World, party: KeptParty, { profile }: Person): string | undefined {
  const {
    age_requirement_min: youngest,
    age_requirement_max: oldest,
    require_verified_guests,
  } = party.details
  if (isOver(world, party)) return 'This party is over.'
  // An unknown age counts as 0, so any lowest age keeps that person out, while a highest age alone
  // does not.
  const age = profile.age ?? 0
  if ((youngest && age < youngest) || (oldest && age > oldest))
    return `This party is for guests from ${youngest ?? 18} to ${oldest ?? 99}.`
  if (require_verified_guests && !profile.is_verified_identity)
    return 'This party is for verified guests only.'
}

/** Whoever waits already comes before somebody new. */
const isFull = (party: KeptParty) => !freePlaces(party) || withStatus(party, 'waitlist').length > 0

/** Asks to join a party. Whoever has asked already learns where that stands. */
export function askToJoin(world: World, me: Person, id: number, message?: string): PartyJoinReply {
  const party = partyOf(world, me, id)
  if (party.host === me) throw refuse(400, 'This is your own party.')
  const earlier = requestOf(party, me)
  // Whoever was declined may ask anew, and an invitation is handled below.
  if (earlier && earlier.status !== 'declined' && earlier.status !== 'invited')
    return replyFor(party, earlier)
  needGate(me, 'join_party')
  // Accepting changes this same request, so the reply shows its new status. Where it fails because
  // the party is full, the code goes on and makes an ordinary request, which lands on the
  // waitlist.
  if (earlier?.status === 'invited' && acceptInvitation(world, me, id).success)
    return replyFor(party, earlier)
  const reason = obstacle(world, party, me)
  if (reason) throw refuse(409, reason)
  // Pending requests take no place in `isFull`: with 3 places free and nobody waiting, a fifth
  // pending request is still pending, and the host chooses.
  const request: JoinRequest = {
    request_id: world.newId(),
    by: me,
    status: isFull(party) ? 'waitlist' : 'pending',
    message: message?.trim() || null,
    at: world.now(),
  }
  // Takes the place of a declined or invited one, because `requestOf` returns the first it finds.
  // New requests go to the end, which makes the list the order of waiting.
  party.requests = [...party.requests.filter(other => other !== earlier), request]
  if (request.status === 'pending') {
    tellHost(world, party, request)
    answerAsHost(world, party)
  }
  return replyFor(party, request)
}

/** Asked again, it takes nothing more. */
export function payEntryGift(world: World, me: Person, id: number): PartyJoinReply {
  const party = partyOf(world, me, id)
  const request = requestOf(party, me)
  if (request?.gift) return replyFor(party, request)
  // Those who are invited or on the waitlist cannot pay yet.
  if (request?.status !== 'pending' && request?.status !== 'approved')
    throw refuse(409, 'You can send the gift once there is a place for you.')
  if (isOver(world, party)) throw refuse(409, 'This party is over.')
  takeGift(world, party, request)
  // A host of the crowd passes over unpaid requests, so the wait has to start again now that the
  // gift is there.
  answerAsHost(world, party)
  return replyFor(party, request)
}

// The answer to an earlier try may have got lost: what is so already is a success.

export function acceptInvitation(world: World, me: Person, id: number): PartyInvitationReply {
  const party = partyOf(world, me, id)
  const request = requestOf(party, me)
  if (request?.status === 'approved' || request?.status === 'pending') return { success: true }
  if (request?.status !== 'invited') return { success: false, detail: 'This invitation is no longer open.' }
  if (isOver(world, party)) return { success: false, detail: 'This party is over.' }
  // An invitation holds no place; approved guests may have filled the party since.
  if (!freePlaces(party))
    return { success: false, detail: 'This party is full by now. You can still join its waitlist.' }
  // Where a gift is asked for, it comes first.
  request.status = isUnpaid(party, request) ? 'pending' : 'approved'
  return { success: true }
}

export function declineInvitation(world: World, me: Person, id: number): PartyInvitationReply {
  const party = partyOf(world, me, id)
  const request = requestOf(party, me)
  if (request && request.status !== 'invited')
    return { success: false, detail: 'This invitation is no longer open.' }
  // Without any request this removes nothing and still succeeds, as after an earlier try.
  party.requests = party.requests.filter(other => other !== request)
  return { success: true }
}

/** Leaves a party, or takes back a request to it. */
export function leave(world: World, me: Person, id: unknown) {
  // Of all parties: whoever was blocked by the host gets the gift back, too.
  const party = partiesOf(world).find(({ party_id }) => party_id === Number(id))
  if (!party) throw refuse(404, 'This party is no longer there.')
  if (party.host === me) throw refuse(400, 'You host this party. You can delete it instead.')
  const request = requestOf(party, me)
  // Whoever has left already gets no error.
  if (!request) return
  // Gives nothing back once the host has received the gift.
  refund(world, request)
  // One request less waits for the host.
  if (request.status === 'pending') world.emit(party.host, 'party_join_request_declined', undefined)
  party.requests = party.requests.filter(other => other !== request)
  party.checkedIn.delete(me)
  // Comes after the removal, or the leaver's place would still count as taken.
  moveUp(world, party)
}
