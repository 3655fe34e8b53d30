/*
 * Turns a public profile, and the address it is opened by, into the texts and rows that the page
 * shows. The functions keep no state, and missing values give an empty text, a placeholder or no
 * row at all, so they can be called with a profile that is only partly filled.
 */
import type { PublicProfile } from '#core/records/people.ts'
import { isTier, trustTiers } from '#core/trust/tiers.ts'
import { tierColour } from '#web/trust/tier-colour.ts'

/**
 * Matches a whole piece of 32 lower-case hex digits, which is why the address is put in lower case
 * first. Read from the end, so the last match wins.
 */
const SECURE_ID = /^[0-9a-f]{32}$/
/** Whose page an address is: `/profile/{id}` or `/profile/view/{id}`. Some write addresses in capitals. */
export const secureIdIn = (path: string): string | undefined =>
  path
    .toLowerCase()
    .split('/')
    .reverse()
    .find(piece => SECURE_ID.test(piece))

/**
 * A missing tier counts as `new`. An unknown one is labelled `New` too, but its colour is asked
 * for under its own name.
 */
export function tierOf(profile: Partial<PublicProfile>) {
  const tier: string = profile.trust_tier || 'new'
  return {
    label: isTier(tier) ? trustTiers[tier].label : 'New',
    colour: tierColour(tier),
  }
}

export function initialsOf(name: string | null | undefined): string {
  // A name of blanks only leaves one empty word, which ends as `?` below. `ab cd ef` gives the
  // first and last word, so `AE`.
  const words = (name || '?').trim().split(/\s+/)
  // By whole characters: half of an emoji would show as a box.
  const firsts = [words[0], ...(words.length > 1 ? [words.at(-1)] : [])].map(
    word => [...(word ?? '')][0] ?? '',
  )
  return firsts.join('').toUpperCase() || '?'
}

/**
 * The fixed gradient is used when the shared module is not there.
 */
export const gradientOf = (name: string | null | undefined): string =>
  window.AvatarUtils?.getAvatarGradient(name || 'default') ??
  'linear-gradient(135deg, #ec1380 0%, #d9116a 100%)'

/**
 * A letter goes up unless a letter, digit or underscore stands before it: `long_term` becomes
 * `Long Term`, and `it's` becomes `It'S`.
 */
export const humanize = (value: unknown): string =>
  value
    ? String(value)
        .replace(/[_-]+/g, ' ')
        .replace(/(?<![\p{L}\p{N}_])[\p{L}\p{N}]/gu, letter => letter.toUpperCase())
    : ''

/** Rounded first, then divided: nobody is 5'12". */
export function formatHeight(cm: number | null | undefined): string {
  // Zero counts as not given.
  if (!cm) return ''
  // 182 cm is 71.65 inches, rounded to 72, so 6'0". Divided first, it would be 5 feet and 11.65
  // inches, which rounds to 12.
  const inches = Math.round(cm / 2.54)
  return `${cm} cm (${Math.floor(inches / 12)}'${inches % 12}")`
}

export function verificationBadgeList({ verification_badges: badges }: Partial<PublicProfile>) {
  const row = (
    key: keyof PublicProfile['verification_badges'],
    icon: string,
    label: string,
    said: string[],
  ) => {
    // A profile without badges shows every row as not verified.
    const verified = !!badges?.[key]
    // `said` holds the verified text first and the other second.
    return { key, verified, icon, label, tooltip: said[verified ? 0 : 1]! }
  }
  return [
    row('email', 'mail', 'Email', ['Email verified', 'Email not verified']),
    row('phone', 'smartphone', 'Phone', ['Phone verified', 'Phone not verified']),
    row('liveness', 'face', 'Liveness', ['Liveness check passed', 'Liveness check pending']),
    row('gov_id', 'badge', 'Gov ID', ['Government ID verified', 'Government ID not verified']),
  ]
}

/**
 * `humanize` and `formatHeight` give an empty text for missing values, so the filter drops those
 * rows.
 */
export const detailItems = (profile: Partial<PublicProfile>) =>
  [
    { key: 'looking_for', icon: 'favorite', label: 'Looking For', value: humanize(profile.looking_for) },
    { key: 'career', icon: 'work', label: 'Career', value: profile.career },
    { key: 'height', icon: 'straighten', label: 'Height', value: formatHeight(profile.height) },
    { key: 'body_type', icon: 'accessibility', label: 'Body Type', value: humanize(profile.body_type) },
    { key: 'education_level', icon: 'school', label: 'Education', value: humanize(profile.education_level) },
  ].filter(({ value }) => value)

/** The photos besides the large one. */
export const extraPhotos = ({ photos, primary_photo_url }: Partial<PublicProfile>) =>
  (photos ?? []).filter(({ photo_url }) => photo_url && photo_url !== primary_photo_url)
