/*
 * Holds the parties with their requests and answers the questions that the other party modules ask
 * of them. `partiesOf` is the whole list, `partyOf` narrows it to what one person may see, and
 * `hostedBy` to their own. Guests, the waitlist and free places are not stored: they are worked
 * out from the status of the requests, so changing a status is enough to change them all.
 */
import { CHECKIN_CLOSES_AFTER } from '#core/parties/timing.ts'
import type {
  PartyCreateRequest,
  PartyMedia,
  PartyPhoto,
  PartyRequestStatus,
  PartyStory,
} from '#core/records/parties.ts'
import { refuse, slot } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { isBlocked } from '../blocks.ts'
import type { SentGift } from '../gifts.ts'
import { samplesOf } from './samples.ts'

export interface JoinRequest {
  request_id: number
  by: Person
  status: PartyRequestStatus
  message: string | null
  /**
   * When it was made, in milliseconds; the host's list sorts by it within a status.
   */
  at: number
  /** The entry gift, once it is paid. */
  gift?: SentGift | undefined
}

/** A party as this backend keeps it. */
export interface KeptParty {
  party_id: number
  host: Person
  /** As the host has sent it. */
  details: PartyCreateRequest
  /** When it begins, in milliseconds since the epoch. */
  at: number
  neighborhood: string | null
  media: PartyMedia[]
  /**
   * The order counts: those on the waitlist move up from the front.
   */
  requests: JoinRequest[]
  checkedIn: Set<Person>
  savedBy: Set<Person>
  ratedBy: Set<Person>
  broadcasts: string[]
  stories: PartyStory[]
  gallery: PartyPhoto[]
  /**
   * Set instead of removing the party, which `partiesFor` then hides.
   */
  isCancelled?: boolean
}

export const partiesOf = slot((world): KeptParty[] => samplesOf(world))

/** The parties that somebody may know of. */
export const partiesFor = (world: World, me: Person) =>
  partiesOf(world).filter(({ isCancelled, host }) => !isCancelled && !isBlocked(world, me, host))

/**
 * The id may be text, as `Number` converts it. Unknown, cancelled and blocked parties give the
 * same 404, so the answer does not tell that there is a block.
 */
export function partyOf(world: World, me: Person, id: unknown): KeptParty {
  const party = partiesFor(world, me).find(({ party_id }) => party_id === Number(id))
  if (!party) throw refuse(404, 'This party is no longer there.')
  return party
}

/** A party of one's own. */
export function hostedBy(world: World, me: Person, id: unknown): KeptParty {
  const party = partyOf(world, me, id)
  if (party.host !== me) throw refuse(403, 'Only the host can do this.')
  return party
}

/**
 * Compares the person objects themselves and returns the first match, so there should be one
 * request per person.
 */
export const requestOf = ({ requests }: KeptParty, person: Person) => requests.find(({ by }) => by === person)
/**
 * People who are gone drop out, so they hold neither a place nor a turn on the waitlist.
 */
export const withStatus = ({ requests }: KeptParty, wanted: PartyRequestStatus) =>
  requests.filter(({ status, by }) => status === wanted && !by.isGone)
export const guestsOf = (party: KeptParty): Person[] => withStatus(party, 'approved').map(({ by }) => by)
export const isGuest = (party: KeptParty, person: Person) => requestOf(party, person)?.status === 'approved'
export const isInside = (party: KeptParty, person: Person) => party.host === person || isGuest(party, person)

export const hasBegun = (world: World, { at }: KeptParty) => at < world.now()
/** How long after its start somebody can still join a party. */
export const LATEST = CHECKIN_CLOSES_AFTER
export const isOver = (world: World, { at }: KeptParty) => at + LATEST < world.now()

/**
 * With a limit of 10 and 7 approved, 3 are free; without a limit, infinitely many. It stays at 0
 * when the host lowers the limit below the number of guests.
 */
export const freePlaces = (party: KeptParty) =>
  Math.max(0, (party.details.max_guests ?? Number.POSITIVE_INFINITY) - guestsOf(party).length)
