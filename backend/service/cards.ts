/*
 * Builds the two shapes in which one person is shown to another: the full card of a search, and
 * the shorter entry of the lists of matches and likes. The card starts from the public profile
 * made for the viewer, then adds presence, distance and what has passed between the two. The list
 * entry is cut from a card, so both show the same figures.
 */
import type { DiscoverySearchRequest, DiscoveryUserCard, MatchListEntry } from '#core/records/discovery.ts'
import type { Person, World } from '../world.ts'
import { presenceOf } from './activity.ts'
import { invitationsOf } from './invitations.ts'
import { hasLiked, isMatch } from './likes.ts'
import { talkOf } from './messages.ts'
import { publicProfile } from './public-profile.ts'
import { milesTo, sharedInterests } from './search.ts'

/** A person as a search shows them to the viewer. */
export function cardOf(
  world: World,
  me: Person,
  person: Person,
  ask: DiscoverySearchRequest,
): DiscoveryUserCard {
  const seen = publicProfile(world, person, me)
  const { status, last_active } = presenceOf(world, person, me)
  const shown = person.settings.show_location
  // Whoever hides their location gets null here, and with it no distance, no label and no city.
  const miles = shown ? milesTo(me, person, ask) : null
  // The test for null comes first because null < 1 is true in JavaScript. 0.4 miles reads 'Less
  // than a mile away', 3.6 reads '4 mi away'.
  const away = miles === null ? null : miles < 1 ? 'Less than a mile away' : `${Math.round(miles)} mi away`
  const shared = sharedInterests(me, person)
  // Portraits have a framing of their own for cards, with room for words below the face.
  const photos = seen.photos.map(photo => photo.photo_url.replace(/(\d)\.svg$/, '$1-card.svg'))
  // The score starts at 48 and gains 11 per shared interest: 2 give 70, 4 give 92, and 5 would
  // give 103 but stop at 97.
  return {
    profile_secure_id: seen.profile_secure_id,
    nickname: seen.nickname,
    age: seen.age,
    distance: miles,
    fuzzy_distance: away,
    distance_label: away,
    city: shown ? person.place : null,
    bio: seen.bio,
    looking_for: seen.looking_for,
    profile_photo: seen.profile_photo,
    photos,
    photo_urls: photos,
    explorer_video_url: person.profile.explorer_video_url,
    explorer_video_thumbnail_url: person.profile.explorer_video_thumbnail_url,
    reputation_score: seen.reputation_score,
    trust_tier: seen.trust_tier,
    verification_badges: seen.verification_badges,
    is_verified: seen.is_verified_identity,
    online_status: status,
    last_active,
    has_liked: hasLiked(world, me, person),
    is_match: isMatch(world, me, person),
    has_conversation: talkOf(world, me, person).length > 0,
    has_pending_invitation: invitationsOf(world).some(
      ({ from, to, status }) => from === me && to === person && status === 'Pending',
    ),
    allow_direct_message: seen.allow_direct_message,
    allow_direct_call: seen.allow_direct_call,
    call_gift_min_cents: seen.call_gift_min_cents,
    gifts_received_count: seen.gifts_received_count,
    shared_interest_names: shared,
    shared_interests: shared.length,
    compatibility_score: Math.min(97, 48 + 11 * shared.length),
  }
}

/** A person as the lists of matches and likes show them. */
export function matchEntryOf(world: World, me: Person, person: Person): MatchListEntry {
  // Taken from the profile, because the card's photos may have names changed to the card framing.
  const { photos } = publicProfile(world, person, me)
  // Without criteria, as no search stands behind these lists.
  const card = cardOf(world, me, person, {})
  const { profile_secure_id, nickname, age, distance, profile_photo, reputation_score, trust_tier } = card
  const { verification_badges, online_status, last_active, gifts_received_count } = card
  return {
    user_id: person.user_id,
    profile_secure_id,
    nickname,
    age,
    distance,
    photos: photos.map(({ photo_url }) => ({ photo_url })),
    profile_photo,
    reputation_score,
    trust_tier,
    verification_badges,
    online_status,
    last_active,
    gifts_received_count,
  }
}
