/*
 * Builds the view of one person that another one gets. The person's settings decide whether age
 * and distance appear and whether the viewer may write or call; the match between the two matters
 * only for those last two. Missing values become null, empty lists, false or zero, so the reply
 * has the same fields for everybody.
 */
import type { PublicProfile } from '#core/records/people.ts'
import type { Person, World } from '../world.ts'
import { giftsOf } from './gifts.ts'
import { isMatch } from './likes.ts'
import { roseKing, rosesFor } from './roses.ts'
import { milesTo } from './search.ts'
import { tierOf } from './trust.ts'

/**
 * One decimal is kept: 10 miles are 16.09 and become 16.1. An unknown distance stays null, so it
 * can't be mistaken for 0.
 */
function kilometresTo(viewer: Person, person: Person) {
  const miles = milesTo(viewer, person, {})
  return miles === null ? null : Number((1.609 * miles).toFixed(1))
}

/** What others may see of a person. */
export function publicProfile(world: World, person: Person, viewer: Person): PublicProfile {
  const { profile, settings } = person
  const photo = profile.primary_photo_url ?? null
  const match = isMatch(world, person, viewer)
  // Policies other than these two count as closed, even for a match. That includes gift_required,
  // which is why calls test for it separately below: such a person can be called, and the reply
  // then names the least gift in cents, which is 0 under the other policies.
  const open = (policy: string) => policy === 'everyone' || (policy === 'matches_only' && match)
  const asksGift = settings.explorer_call_policy === 'gift_required'
  // Gifts name their receiver by user_id, not by the person object. Roses are counted elsewhere
  // and added to this number in the reply.
  const gifts = giftsOf(world).filter(({ to }) => to === person.user_id).length
  return {
    user_id: person.user_id,
    profile_secure_id: person.profile_secure_id,
    nickname: profile.nick_name,
    nick_name: profile.nick_name,
    age: settings.show_age ? (profile.age ?? null) : null,
    gender: profile.gender ?? null,
    bio: profile.bio ?? null,
    looking_for: profile.looking_for ?? null,
    career: profile.career ?? null,
    interests: profile.interests ?? [],
    interest_names: profile.interests ?? [],
    distance_km: settings.show_location ? kilometresTo(viewer, person) : null,
    height: profile.height ?? null,
    body_type: profile.body_type ?? null,
    education_level: profile.education_level ?? null,
    relationship_status: profile.relationship_status ?? null,
    smoking: profile.smoking ?? null,
    drinking: profile.drinking ?? null,
    religion: profile.religion ?? null,
    language: profile.language ?? null,
    ethnicity: profile.ethnicity ?? null,
    has_kids: profile.has_kids ?? null,
    want_kids: profile.want_kids ?? null,
    profile_photo: photo,
    primary_photo_url: photo,
    avatar_url: photo,
    photos: profile.photos ?? [],
    reputation_score: profile.reputation_score ?? 0,
    trust_tier: profile.trust_tier ?? tierOf(profile.reputation_score ?? 0),
    verification_badges: {
      email: !!profile.email_verified,
      phone: !!profile.phone_verified,
      liveness: !!profile.liveness_verified,
      gov_id: !!profile.is_verified_identity,
    },
    is_verified_identity: !!profile.is_verified_identity,
    is_rose_king: roseKing(world) === person,
    gifts_received_count: gifts + rosesFor(world, person),
    allow_direct_message: open(settings.message_privacy),
    allow_direct_call: asksGift || open(settings.explorer_call_policy),
    explorer_call_policy: settings.explorer_call_policy,
    call_gift_min_cents: asksGift ? settings.call_gift_min_cents : 0,
  }
}
