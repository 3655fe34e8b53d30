import type { Party, PartyGiftItem } from '../records/parties.ts'

/** Whatever reads as a number, within its bounds. */
function numberIn(value: unknown, least = Number.NEGATIVE_INFINITY, most = Number.POSITIVE_INFINITY) {
  const number = value === null || value === '' ? Number.NaN : Number(value)
  return Number.isFinite(number) && number >= least && number <= most ? number : undefined
}
const listOf = <T>(value: T[] | undefined): T[] => (Array.isArray(value) ? value.filter(Boolean) : [])

/** Zero and zero is how some records say that nobody knows. */
function placeOf({ latitude, longitude, lat, lng }: Partial<Party>) {
  const north = numberIn(latitude ?? lat, -90, 90)
  const east = numberIn(longitude ?? lng, -180, 180)
  const isKnown = north !== undefined && east !== undefined && !!(north || east)
  return isKnown ? { latitude: north, longitude: east } : { latitude: null, longitude: null }
}

/** Some records have its id under the shorter name. */
const giftOf = (gift: PartyGiftItem & { id?: number }): PartyGiftItem => ({
  ...gift,
  virtual_item_id: gift.virtual_item_id ?? gift.id,
  price_cents: numberIn(gift.price_cents, 0) ?? 0,
})

/**
 * The party in a reply, which may lie there by itself or under its name. Hosts wrote it, with whatever device: what the
 * page counts, lists or draws by is checked here, once.
 */
export function readParty(reply: unknown): Party | null {
  const found = Object(Object(reply).party ?? reply) as Party
  if (!Object.keys(found).length) return null
  const gift = found.required_gift_item
  return {
    ...found,
    party_id: found.party_id ?? found.id,
    ...placeOf(found),
    distance_miles: numberIn(found.distance_miles ?? found.distance, 0),
    current_guests_count: numberIn(found.current_guests_count, 0) ?? 0,
    max_guests: numberIn(found.max_guests, 1),
    age_requirement_min: numberIn(found.age_requirement_min, 1),
    age_requirement_max: numberIn(found.age_requirement_max, 1),
    required_gift_item: gift ? giftOf(gift) : null,
    checkin_count: numberIn(found.checkin_count, 0) ?? 0,
    broadcasts_used: numberIn(found.broadcasts_used, 0) ?? 0,
    host_reputation: numberIn(found.host_reputation, 0, 100),
    host_gifts_received_count: numberIn(found.host_gifts_received_count, 0) ?? 0,
    bring_items: listOf(found.bring_items),
    media: found.media && listOf(found.media),
  }
}

/** The same for the list of a reply; one that is missing or of another shape is empty. */
export const readParties = (list: unknown): Party[] =>
  Array.isArray(list) ? list.flatMap(party => readParty(party) ?? []) : []
