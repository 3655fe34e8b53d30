/*
 * Holds the fixed choices for setting up a live room: moods, audiences and chat rules, each a
 * table in display order. Small lookups turn a stored value back into its entry or label. The chat
 * rules also tie a short key to a field of the create request, and the compiler checks that this
 * field exists.
 */
import type { LiveAudience, LiveSessionCreateRequest } from '../records/live.ts'

interface Mood {
  value: string
  label: string
  /** What the room sounds like. */
  sub: string
  /** Names the music. */
  vibeId: string
}

/** The moods of an audio room, in their order. */
export const GO_LIVE_MOODS: readonly Mood[] = [
  { value: 'cozy', label: 'Cozy', sub: 'Warm acoustic', vibeId: 'acoustic_coffee' },
  { value: 'flirty', label: 'Flirty', sub: 'Romantic lounge', vibeId: 'romantic_lounge' },
  { value: 'chaos', label: 'Chaos', sub: 'High-energy party', vibeId: 'high_energy_party' },
  { value: 'deep', label: 'Deep', sub: 'Late-night talk', vibeId: 'late_night_talk' },
]
/**
 * Matches `value` exactly, so "cozy" finds an entry and the label "Cozy" gives undefined.
 */
export const moodOf = (value: string): Mood | undefined => GO_LIVE_MOODS.find(mood => mood.value === value)

interface Audience {
  value: LiveAudience
  icon: string
  label: string
  description: string
  badge?: string
}

/** Who may join, in their order. */
export const GO_LIVE_AUDIENCES: readonly Audience[] = [
  { value: 'public', icon: 'public', label: 'Everyone', description: 'Anyone can join' },
  {
    value: 'verified',
    icon: 'verified_user',
    label: 'Verified only',
    description: 'ID-verified users',
    badge: 'recommended',
  },
  { value: 'matches', icon: 'favorite', label: 'My matches', description: 'People you matched with' },
  { value: 'friends', icon: 'diversity_1', label: 'Mutual friends', description: 'Friends on both sides' },
  {
    value: 'private',
    icon: 'link',
    label: 'Private link',
    description: 'Only people you share a link with',
  },
]
/**
 * A value without an entry comes back as it is: "private" reads "Private link", "other" stays
 * "other".
 */
export const audienceLabel = (value: string): string =>
  GO_LIVE_AUDIENCES.find(audience => audience.value === value)?.label ?? value

/** Rules for a room's chat, each with its field of the request. */
export const moderationRules = {
  verifiedOnly: { label: 'Verified-only comments', field: 'mod_verified_only' },
  slowMode: { label: 'Slow mode', field: 'mod_slow_mode' },
  filterRude: { label: 'Filter rude words', field: 'mod_filter_rude' },
  noLinks: { label: 'No links', field: 'mod_no_links' },
} as const satisfies Record<string, { label: string; field: keyof LiveSessionCreateRequest }>

/**
 * Taken from the table's keys, so a rule added there must also get its boolean in every full
 * `Moderation`.
 */
export type ModerationRule = keyof typeof moderationRules
export type Moderation = Record<ModerationRule, boolean>
/**
 * The result follows the table's order, not the argument's, and a missing rule counts as off: `{
 * noLinks: true, slowMode: true }` gives `['slowMode', 'noLinks']`.
 */
export const activeRules = (moderation: Partial<Moderation>): ModerationRule[] =>
  (Object.keys(moderationRules) as ModerationRule[]).filter(rule => moderation[rule])
