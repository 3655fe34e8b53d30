/*
 * Lists the sample parties for a search and draws their pictures. A search goes from filtering by
 * time and distance to sorting, and last to the fields that clients get, so the moment and the
 * guest list stay inside. Pictures are drawn on first request and then served from a map by party
 * id.
 */
import type { NearbyRequest, Party } from '#core/records/parties.ts'
import { refuse, slot } from '../kit.ts'
import { sampleParties } from '../people/parties.ts'
import { groupPicture } from '../portraits/group.ts'
import type { Person, World } from '../world.ts'
import { milesBetween } from './distance.ts'

const partiesOf = slot(sampleParties)

/** As clocks at the party show it, without a zone. */
const clockTime = (at: number) =>
  new Date(at - new Date(at).getTimezoneOffset() * 60_000).toISOString().slice(0, 19)

/** Parties that are still to come, the nearest first; without a place, the soonest. */
export function partiesNear(world: World, me: Person, search: Partial<NearbyRequest>): Partial<Party>[] {
  // A distance that is not known counts as 0 miles, so it passes any radius of 0 or more. Without
  // a place all are equal in distance, and the time decides.
  const { radius_miles = Number.POSITIVE_INFINITY } = search
  return partiesOf(world)
    .filter(({ at }) => at > world.now())
    .map(party => ({ party, miles: milesBetween(search, party) }))
    .filter(({ miles }) => (miles ?? 0) <= radius_miles)
    .sort((a, b) => (a.miles ?? 0) - (b.miles ?? 0) || a.party.at - b.party.at)
    .map(({ party }) => ({
      party_id: party.party_id,
      party_title: party.party_title,
      party_date: clockTime(party.at),
      // Where it is is for guests only.
      address: party.guests.includes(me.nickname) ? party.address : null,
      media_url: `/party-pictures/${party.party_id}.svg`,
      is_exclusive: !!party.is_exclusive,
      attendee_count: party.attendee_count,
    }))
}

const drawn = new Map<number, string>()
export function pictureOf(world: World, id: number): string {
  const party = partiesOf(world).find(({ party_id }) => party_id === id)
  if (!party) throw refuse(404, 'No such picture')
  // Nicknames that lead to nobody, or to somebody without a sitter, drop out through the empty
  // list.
  const sitters = party.guests.flatMap(nickname => world.find({ nickname })?.sitter ?? [])
  const picture = drawn.get(id) ?? groupPicture(sitters, party.setting)
  drawn.set(id, picture)
  return picture
}
