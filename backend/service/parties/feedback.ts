/*
 * Accepts one rating per guest once the party has begun.
 */
import { refuse } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { hasBegun, isGuest, partyOf } from './kept.ts'

export const hasRatedParty = (world: World, me: Person, id: unknown) => partyOf(world, me, id).ratedBy.has(me)

export function rateParty(world: World, me: Person, id: unknown, stars: number) {
  const party = partyOf(world, me, id)
  if (!Number.isInteger(stars) || stars < 1 || stars > 5) throw refuse(422, 'Choose one to five stars.')
  // Hosts are no guests in this sense: this needs an approved request.
  if (!isGuest(party, me)) throw refuse(403, 'Only guests can rate a party.')
  if (!hasBegun(world, party)) throw refuse(409, 'This party is still to come.')
  if (party.ratedBy.has(me)) throw refuse(409, 'You have rated this already.')
  // The set holds who has rated, not the stars. It is what refuses a second try and answers
  // `hasRatedParty`.
  party.ratedBy.add(me)
  return { submitted: true }
}
