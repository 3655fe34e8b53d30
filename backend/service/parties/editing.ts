/*
 * Lets hosts create, change and delete parties. What they send goes through `check`, which either
 * refuses it with all broken rules or turns its date into the moment that is kept as `at`. Changes
 * and deletions then reach the guests' requests: new details may let the waitlist move up, and a
 * deletion returns entry gifts. Requests that are repeated because an answer got lost are
 * recognised and not carried out twice.
 */
import { isDeepStrictEqual } from 'node:util'
import { partyTypeOf } from '#core/parties/types.ts'
import type { PartyCreateRequest } from '#core/records/parties.ts'
import { refuse } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { needGate } from '../gates.ts'
import { anyItemOf } from '../gifts.ts'
import { notify } from '../notices.ts'
import { moveUp } from './answers.ts'
import { refund } from './entry-gifts.ts'
import { hostedBy, type KeptParty, partiesOf } from './kept.ts'
import { momentOf } from './moment.ts'
import { quarterOf } from './quarters.ts'

/**
 * A missing number passes, as these fields may be left out. A fraction does not: 2.5 guests are
 * refused.
 */
const between = (value: number | null | undefined, least: number, most: number) =>
  value == null || (Number.isInteger(value) && value >= least && value <= most)
/**
 * Here a missing text counts as length 0 and fails any least length above that. Spaces around the
 * text do not count.
 */
const hasLength = (text: string | null | undefined, least: number, most: number) => {
  const length = text?.trim().length ?? 0
  return length >= least && length <= most
}

/**
 * Looks at the beginning alone, so seconds or a zone may follow.
 */
const isTime = (text: string | null | undefined) => /^\d{4}-\d\d-\d\dT\d\d:\d\d/.test(text ?? '')
const areTexts = (list: unknown[] = []) => list.every(text => typeof text === 'string')

type Rule = [field: keyof PartyCreateRequest, isMet: boolean, otherwise: string]

/** Refuses a party that cannot be, field by field; returns when it begins. */
function check(world: World, party: PartyCreateRequest): number {
  const { age_requirement_min: youngest, age_requirement_max: oldest, required_gift_item_id: gift } = party
  // All rules are worked out before any is looked at, so each must cope with missing values in the
  // other fields. The highest age is measured against the lowest: 30 to 25 fails, since 25 is
  // below 30.
  const rules: Rule[] = [
    ['party_title', hasLength(party.party_title, 3, 200), 'The title has 3 to 200 characters.'],
    ['description', hasLength(party.description, 5, 2000), 'The description has 5 to 2000 characters.'],
    ['party_type', !!partyTypeOf(party.party_type), 'Choose a party type.'],
    ['party_date', isTime(party.party_date), 'Choose a date and time.'],
    ['party_end_date', !party.party_end_date || isTime(party.party_end_date), 'Choose when the party ends.'],
    ['address', hasLength(party.address, 5, 500), 'Say where the party is.'],
    ['latitude', Math.abs(party.latitude ?? 0) <= 90, 'This place is not on the map.'],
    ['longitude', Math.abs(party.longitude ?? 0) <= 180, 'This place is not on the map.'],
    ['max_guests', between(party.max_guests, 1, 9999), 'A party has 1 to 9999 guests.'],
    ['age_requirement_min', between(youngest, 18, 99), 'Guests are 18 to 99 years old.'],
    ['age_requirement_max', between(oldest, youngest ?? 18, 99), 'Guests are 18 to 99 years old.'],
    ['vibe_tags', areTexts(party.vibe_tags), 'Choose the tags anew.'],
    ['music_genres', areTexts(party.music_genres), 'Choose the music anew.'],
    ['bring_items', areTexts(party.bring_items), 'Say anew what to bring.'],
    ['required_gift_item_id', !gift || !!anyItemOf(world, gift), 'This gift is no longer in the shop.'],
  ]
  const broken = rules.filter(([, isMet]) => !isMet)
  // All broken rules go out together, each with the path to its field, so that a form can mark
  // them at once.
  if (broken.length)
    throw refuse(
      422,
      broken.map(([field, , msg]) => ({ loc: ['body', field], msg })),
    )
  // The date is turned into a moment only after its form has been checked.
  return momentOf(party.party_date, party.timezone)
}

const IN_PAST = 'Party date and time must be in the future'

export function createParty(world: World, me: Person, details: PartyCreateRequest) {
  needGate(me, 'host_party')
  const at = check(world, details)
  // Nobody gives the same party twice: the answer to the first request got lost.
  const same = partiesOf(world).find(
    party => party.host === me && !party.isCancelled && isDeepStrictEqual(party.details, details),
  )
  // Comes before the look at the clock: a repeated request still gets its id when the party has
  // begun in between.
  if (same) return { party_id: same.party_id }
  if (at <= world.now()) throw refuse(409, IN_PAST)
  const party: KeptParty = {
    party_id: world.newId(),
    host: me,
    details,
    at,
    neighborhood: quarterOf(details),
    media: [],
    requests: [],
    checkedIn: new Set(),
    savedBy: new Set(),
    ratedBy: new Set(),
    broadcasts: [],
    stories: [],
    gallery: [],
  }
  // Added to the list of all parties, where `partyOf` finds it from now on.
  partiesOf(world).push(party)
  return { party_id: party.party_id }
}

export function updateParty(world: World, me: Person, id: number, sent: PartyCreateRequest) {
  const party = hostedBy(world, me, id)
  needGate(me, 'host_party')
  const at = check(world, sent)
  // Other details of a party that is on can still be put right.
  if (at !== party.at && at <= world.now()) throw refuse(409, IN_PAST)
  const { vibe_tags = party.details.vibe_tags, music_genres = party.details.music_genres } = sent
  // Everything is replaced by what was sent, so a field that is left out is lost. Tags and music
  // are the exception: left out, they stay as they were.
  party.details = { ...sent, vibe_tags, music_genres }
  party.neighborhood = quarterOf(sent)
  party.at = at
  // Has to follow the new details, as the limit may have grown: from 10 to 12 places with 10
  // approved and nobody pending, the first two who wait move up.
  moveUp(world, party)
  return { party_id: party.party_id }
}

export function deleteParty(world: World, me: Person, id: unknown) {
  // Whoever got no answer asks again.
  if (partiesOf(world).some(party => party.party_id === Number(id) && party.host === me && party.isCancelled))
    return
  const party = hostedBy(world, me, id)
  // A gift that has reached the host stays there; `refund` passes over it.
  for (const request of party.requests) refund(world, request)
  // The party stays in the list, hidden from `partyOf`. A second deletion needs it there to end
  // quietly above instead of with a 404.
  party.isCancelled = true
  // Once the party has begun, nobody is told. Before that, those invited or waiting hear of it as
  // well as the approved.
  if (party.at > world.now())
    for (const { by } of party.requests.filter(({ status }) => status !== 'declined'))
      notify(world, by, {
        type: 'party_join_declined',
        title: 'A party was cancelled',
        body: party.details.party_title,
        // Nothing is left that it could lead to.
        resource_id: null,
        from: me,
      })
}
