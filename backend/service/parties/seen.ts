/*
 * Decides how much of a party its caller gets to see. Insiders get the exact place, the address
 * and the contacts; others get a rounded place and null for the rest. The view is put together
 * anew on each call from the kept party, the caller's own request and the gift catalogue. The
 * search measures from placeFor as well, so its radius and the distance shown agree.
 */
import type { GiftCatalogItem } from '#core/records/gifts.ts'
import type { Party, PartyGiftItem } from '#core/records/parties.ts'
import type { Person, World } from '../../world.ts'
import { milesBetween } from '../distance.ts'
import { anyItemOf, catalogOf, giftsOf } from '../gifts.ts'
import { guestsOf, hasBegun, isGuest, isInside, type KeptParty, requestOf, withStatus } from './kept.ts'

export interface Place {
  latitude?: number | null | undefined
  longitude?: number | null | undefined
}

/** Steps in which strangers learn where a party is: some 500 metres. */
const STEPS_PER_DEGREE = 200
/**
 * Rounds to the nearest 0.005 degrees: 40.7128 becomes 8142.56 steps, then 8143, then 40.715. An
 * unknown coordinate stays null instead of turning into 0.
 */
const nearly = (degrees?: number | null) =>
  degrees == null ? null : Math.round(degrees * STEPS_PER_DEGREE) / STEPS_PER_DEGREE

/** Distances count from the same point, or they would tell the address to whoever asks from three places. */
export function placeFor(party: KeptParty, me: Person) {
  const { latitude = null, longitude = null } = party.details
  return isInside(party, me)
    ? { latitude, longitude }
    : { latitude: nearly(latitude), longitude: nearly(longitude) }
}

const asEntryGift = ({ id, emoji, name, price_cents }: GiftCatalogItem): PartyGiftItem => ({
  virtual_item_id: id,
  emoji,
  name,
  price_cents,
})
export const giftItems = (world: World) => catalogOf(world).map(asEntryGift)

/** A party as its caller may see it; `from` is the place from which they look. */
export function seenBy(world: World, me: Person, party: KeptParty, from: Place = me.profile): Party {
  const { details, host } = party
  // What is named here stays out of the open part, which goes to every caller. A new confidential
  // field in the details must be added to this list. Latitude and longitude do remain in the open
  // part, so the place has to be spread after it to replace the exact values.
  const { required_gift_item_id, address, contact_phone, contact_email, ...open } = details
  const isInsider = isInside(party, me)
  const request = requestOf(party, me)
  const place = placeFor(party, me)
  const guests = guestsOf(party).length
  // The index among those waiting, in the order of their requests; -1 means not waiting and
  // becomes null, while index 0 becomes position 1.
  const waiting = withStatus(party, 'waitlist').findIndex(({ by }) => by === me)
  const gift = anyItemOf(world, required_gift_item_id)
  // Videos are left out, so a party with nothing but videos has no cover and media_url is null.
  const pictures = party.media.filter(({ media_type }) => media_type === 'image')
  return {
    ...open,
    party_id: party.party_id,
    media: party.media,
    media_url: (pictures.find(({ is_primary }) => is_primary) ?? pictures[0])?.media_url ?? null,
    neighborhood: party.neighborhood,
    ...place,
    distance_miles: milesBetween(from, place),
    address: isInsider ? address : null,
    contact_phone: isInsider ? (contact_phone ?? null) : null,
    contact_email: isInsider ? (contact_email ?? null) : null,
    current_guests_count: guests,
    attendee_count: guests,
    is_exclusive: details.is_invite_only,
    is_past: hasBegun(world, party),
    required_gift_item: gift ? asEntryGift(gift) : null,
    checkin_count: party.checkedIn.size,
    broadcasts_used: party.broadcasts.length,

    host_profile_secure_id: host.profile_secure_id,
    host_nickname: host.profile.nick_name,
    host_avatar_url: host.profile.primary_photo_url ?? null,
    host_is_verified: !!host.profile.is_verified_identity,
    host_trust_tier: host.profile.trust_tier ?? null,
    host_reputation: host.profile.reputation_score ?? null,
    host_gifts_received_count: giftsOf(world).filter(({ to }) => to === host.user_id).length,

    is_host: host === me,
    is_approved_guest: isGuest(party, me),
    user_request_status: request?.status ?? null,
    waitlist_position: waiting < 0 ? null : waiting + 1,
    user_entry_gift_paid: !!request?.gift,
    user_checked_in: party.checkedIn.has(me),
    is_favorited: party.savedBy.has(me),
  }
}
