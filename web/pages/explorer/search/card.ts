/*
 * Turns a person as the search service describes them into the record that the page works with.
 * cardOf fills in what is missing, names the trust tier, works out the activity badge from the
 * finished fields and returns the record as reactive. Code that holds a card can therefore rely on
 * its lists, flags and numbers without checking for gaps.
 */
import { shallowReactive } from 'vue'
import type { DiscoveryUserCard } from '#core/records/discovery.ts'
import type { TrustTier } from '#core/records/profile.ts'
import { type ActivityBadge, getDiscoveryActivityBadge } from './activity.ts'

/** The page's record of somebody whom a search has brought. */
export interface DiscoveryCardProfile
  extends Pick<
    DiscoveryUserCard,
    | 'nickname'
    | 'age'
    | 'reputation_score'
    | 'online_status'
    | 'last_active'
    | 'distance'
    | 'location'
    | 'bio'
    | 'looking_for'
  > {
  /** The profile's secure id: the card's key everywhere on the page. */
  id: string
  profile_secure_id: string
  fuzzy_distance: string | null
  has_party_heatmap: boolean
  photo_url?: string | null
  /**
   * Never missing: falls back to the profile photo alone, or to an empty list.
   */
  photo_urls: string[]
  verified?: boolean
  has_conversation: boolean
  trust_tier: TrustTier
  trust_tier_label: string
  verification_badges: NonNullable<DiscoveryUserCard['verification_badges']>
  /** False: messages from matches only. */
  allow_direct_message: boolean
  allow_direct_call: boolean
  /** What a caller must give first; 0 for nothing. */
  call_gift_min_cents: number
  gifts_received_count: number
  has_pending_invitation: boolean
  has_liked: boolean
  is_boosted: boolean
  /**
   * Null when the service sent no list, which differs from an empty one.
   */
  shared_parties: NonNullable<DiscoveryUserCard['shared_parties']> | null
  explorer_video_url: string | null
  explorer_video_thumbnail_url: string | null
  shared_interest_names: string[] | null
  shared_interests: number
  /** Percent. */
  compatibility_score: number
  persona_labels: string[]
  /** 0 to 1. */
  persona_match_strength: number
  /**
   * Worked out once, when the card is made; it doesn't age with the clock.
   */
  activity_badge: ActivityBadge | null
}

/**
 * Looked up by own keys only, so a tier called "constructor" doesn't find something inherited. An
 * unknown "very_new" becomes "Very New", and no tier at all is "New".
 */
const TIER_LABELS: Record<string, string> = {
  trusted: 'Trusted',
  established: 'Established',
  building: 'Building',
  new: 'New',
  at_risk: 'At Risk',
}
/** A tier that this page doesn't know is called by its name. */
export const formatTierLabel = (tier?: string | null): string =>
  !tier
    ? 'New'
    : Object.hasOwn(TIER_LABELS, tier)
      ? TIER_LABELS[tier]!
      : tier.replaceAll('_', ' ').replace(/(?<!\S)\S/g, first => first.toUpperCase())

/**
 * Anything that isn't an array counts as missing, so later code can loop without a check.
 */
const listOrNull = <T>(value: T[] | null | undefined): T[] | null => (Array.isArray(value) ? value : null)

/** What the service leaves out has its safe value here. The record is reactive. */
export function cardOf(user: DiscoveryUserCard): DiscoveryCardProfile {
  // A missing id becomes an empty string, which sendGift takes as a reason to stop.
  const id = String(user.profile_secure_id ?? '')
  const photos = listOrNull(user.photo_urls) ?? []
  // Flags compared with true are off when missing; allow_direct_message is compared with false, so
  // it is on when missing. Numbers use ?? and keep a real 0, while || turns an empty
  // fuzzy_distance into null. With no photo_urls and a profile_photo "a.jpg", the list is
  // ["a.jpg"].
  const card: DiscoveryCardProfile = {
    id,
    profile_secure_id: id,
    nickname: user.nickname,
    age: user.age,
    reputation_score: user.reputation_score,
    online_status: user.online_status,
    last_active: user.last_active,
    distance: user.distance,
    fuzzy_distance: user.fuzzy_distance || null,
    has_party_heatmap: !!user.has_party_heatmap,
    photo_url: user.profile_photo,
    photo_urls: photos.length ? photos : user.profile_photo ? [user.profile_photo] : [],
    location: user.location,
    bio: user.bio,
    looking_for: user.looking_for,
    verified: user.is_verified,
    has_conversation: user.has_conversation === true,
    trust_tier: user.trust_tier || 'new',
    trust_tier_label: formatTierLabel(user.trust_tier),
    verification_badges: user.verification_badges ?? {},
    allow_direct_message: user.allow_direct_message !== false,
    allow_direct_call: user.allow_direct_call === true,
    call_gift_min_cents: user.call_gift_min_cents ?? 0,
    gifts_received_count: user.gifts_received_count ?? 0,
    has_pending_invitation: user.has_pending_invitation === true,
    has_liked: user.has_liked === true,
    is_boosted: user.is_boosted === true,
    shared_parties: listOrNull(user.shared_parties),
    explorer_video_url: user.explorer_video_url ?? null,
    explorer_video_thumbnail_url: user.explorer_video_thumbnail_url ?? null,
    shared_interest_names: listOrNull(user.shared_interest_names),
    shared_interests: user.shared_interests ?? 0,
    compatibility_score: user.compatibility_score ?? 0,
    persona_labels: listOrNull(user.persona_labels) ?? [],
    persona_match_strength: typeof user.persona_match_strength === 'number' ? user.persona_match_strength : 0,
    activity_badge: null,
  }
  // Needs the filled card: a tier of at_risk gets no badge, whatever the online status says.
  card.activity_badge = getDiscoveryActivityBadge(card)
  // Only the fields themselves are watched: a new photo_urls list is noticed, a push into the old
  // one isn't. Changes must go through this returned object, not the plain one.
  return shallowReactive(card)
}
