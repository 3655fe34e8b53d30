import { partyTypeOf } from '#core/parties/types.ts'
import type { MyPartiesReply, NearbyRequest, Party } from '#core/records/parties.ts'
import type { Person, World } from '../../world.ts'
import { milesBetween } from '../distance.ts'
import { hasBegun, type KeptParty, partiesFor, requestOf } from './kept.ts'
import { placeFor, seenBy } from './seen.ts'

const DAY = 24 * 3600_000

const contains = (texts: (string | null | undefined)[], wanted: string) =>
  texts.some(text => text?.toLowerCase().includes(wanted.trim().toLowerCase()))
/** Nothing chosen leaves everything in. */
const anyOf = (wanted: unknown, texts: (string | undefined)[]) =>
  !Array.isArray(wanted) || !wanted.length || wanted.some(label => contains(texts, String(label)))

function fits({ details, host, neighborhood }: KeptParty, search: Partial<NearbyRequest>): boolean {
  const { party_type, vibe_tags = [], music_genres = [], party_title, description, party_date } = details
  const kind = partyTypeOf(party_type)?.label
  const { age_requirement_min: youngest, age_requirement_max: oldest, date_from, date_to } = search
  const words = [party_title, description, kind, neighborhood, host.profile.nick_name]
  return (
    (!search.keyword || contains([...words, ...vibe_tags, ...music_genres], search.keyword)) &&
    (!search.party_type || search.party_type === party_type) &&
    // Times of the same form stand in the order of their texts.
    (!date_from || party_date >= date_from) &&
    (!date_to || party_date <= date_to) &&
    // Hosts choose from other tags than searchers do: the kind of a party is one, too.
    anyOf(search.vibe_tags, [...vibe_tags, kind]) &&
    anyOf(search.music_genres, music_genres) &&
    (youngest == null || (details.age_requirement_max ?? youngest) >= youngest) &&
    (oldest == null || (details.age_requirement_min ?? oldest) <= oldest)
  )
}

/**
 * Parties of others that are still to come. One mile more counts as much as one day more; without a place, the soonest
 * come first.
 */
export function partiesNear(world: World, me: Person, search: Partial<NearbyRequest>): Party[] {
  const { radius_miles = Number.POSITIVE_INFINITY } = search
  return partiesFor(world, me)
    .filter(({ host }) => host !== me && !host.isAway)
    .filter(party => !hasBegun(world, party) && fits(party, search))
    .map(party => ({ party, miles: milesBetween(search, placeFor(party, me)) ?? 0 }))
    .filter(({ miles }) => miles <= radius_miles)
    .sort((a, b) => a.party.at / DAY + a.miles - b.party.at / DAY - b.miles)
    .map(({ party }) => seenBy(world, me, party, search))
}

const soonestFirst = (a: KeptParty, b: KeptParty) => a.at - b.at

/** What somebody hosts, and where they go or may go. */
export function partiesWith(world: World, me: Person): MyPartiesReply {
  const all = partiesFor(world, me).sort(soonestFirst)
  const goesTo = (party: KeptParty) => {
    const status = requestOf(party, me)?.status
    return status === 'approved' || (status === 'invited' && !hasBegun(world, party))
  }
  return {
    hosted_parties: all.filter(({ host }) => host === me).map(party => seenBy(world, me, party)),
    invited_parties: all.filter(goesTo).map(party => seenBy(world, me, party)),
  }
}

export function savedBy(world: World, me: Person): Party[] {
  return partiesFor(world, me)
    .filter(party => party.savedBy.has(me))
    .sort(soonestFirst)
    .map(party => seenBy(world, me, party))
}

export function save(me: Person, party: KeptParty, is_favorited: boolean) {
  if (is_favorited) party.savedBy.add(me)
  else party.savedBy.delete(me)
  return { is_favorited }
}
