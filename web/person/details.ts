/*
 * Draws the lower part of a person's card from a profile and a trust score, of which either may be
 * partly or wholly empty. `trustOf` merges the two sources into one score and tier, and the tier
 * then picks the colours and the label. The functions build detached elements and leave it to the
 * caller to put them on the page, first the placeholder and later the details.
 */
import type { PublicProfile } from '#core/records/people.ts'
import type { TrustScore } from '#core/records/trust.ts'
import { element, icon } from '../frame/dom.ts'

/** Classes of a tier's badge: its ground and its text. */
export const TIER_COLORS: Record<string, { bg: string; text: string }> = {
  trusted: { bg: 'bg-green-100 dark:bg-green-900/40', text: 'text-green-700 dark:text-green-300' },
  established: { bg: 'bg-blue-100 dark:bg-blue-900/40', text: 'text-blue-700 dark:text-blue-300' },
  building: { bg: 'bg-amber-100 dark:bg-amber-900/40', text: 'text-amber-700 dark:text-amber-300' },
  new: { bg: 'bg-slate-100 dark:bg-slate-800', text: 'text-slate-600 dark:text-slate-300' },
  at_risk: { bg: 'bg-red-100 dark:bg-red-900/40', text: 'text-red-700 dark:text-red-300' },
}
/**
 * An unknown tier looks like a new one. `hasOwn` keeps names that every object inherits, such as
 * "constructor", from being taken for a tier.
 */
export const tierColours = (tier: string) =>
  (Object.hasOwn(TIER_COLORS, tier) ? TIER_COLORS[tier] : undefined) ?? TIER_COLORS.new!

export interface Trust {
  score: number
  tier: string
}
/**
 * A score of 0 is a real score and is kept by `??`, while an empty tier falls through `||` to the
 * profile's and then to "new".
 */
export const trustOf = (profile: Partial<PublicProfile>, trust: Partial<TrustScore>): Trust => ({
  score: trust.score ?? profile.reputation_score ?? 0,
  tier: trust.tier || profile.trust_tier || 'new',
})

/**
 * Turns "at_risk" into "At Risk".
 */
const labelOf = (tier: string) => tier.replace('_', ' ').replace(/(^|\s)\S/g, letter => letter.toUpperCase())

function statCard(sign: HTMLElement, label: string, value: Node | string) {
  const head = element('dt', 'type-caption flex items-center gap-1.5 text-ink-2', sign, label)
  return element('div', 'rounded-lg bg-well p-3', head, element('dd', 'mt-1 font-semibold', value))
}
const small = (name: string, look = '') => icon(name, `text-[18px] ${look}`)

/**
 * A badge that is undefined counts as not verified, which is also what the card shows when the
 * trust score could not be loaded.
 */
function badgeIcon(name: string, title: string, lit?: boolean) {
  const look = lit ? 'bg-pink-tint text-pink' : 'bg-well text-ink-3 ring-1 ring-line'
  const disc = element(
    'span',
    `grid size-8 place-items-center rounded-full ${look}`,
    small(name, lit ? 'filled' : ''),
  )
  disc.title = title
  disc.role = 'img'
  // The state is otherwise told by colour and fill alone, so the label has to put it into words.
  disc.ariaLabel = lit ? `${title}: verified` : `${title}: not verified`
  return disc
}

/** The part of a person's card that two requests bring. */
export function renderDetails(profile: Partial<PublicProfile>, trust: Partial<TrustScore>): HTMLElement[] {
  const { bio, looking_for, gender } = profile
  const { badges } = trust
  const { score, tier } = trustOf(profile, trust)
  const { text } = tierColours(tier)
  // With a bio, `looking_for` shows up only in its tile; without one it serves as the text under
  // "About" as well.
  const about = bio || looking_for
  const verifications = element(
    'span',
    'flex gap-1.5',
    badgeIcon('mail', 'Email', badges?.email),
    badgeIcon('call', 'Phone', badges?.phone),
    badgeIcon('face', 'Liveness', badges?.liveness),
    badgeIcon('badge', 'Gov ID', badges?.gov_id),
  )
  const facts = element('dl', 'grid grid-cols-2 gap-2')
  if (looking_for) facts.append(statCard(small('favorite'), 'Looking For', looking_for))
  if (gender) facts.append(statCard(small('person'), 'Gender', gender))
  // These two tiles are there even when the profile is empty: a score of 0% with the tier "New",
  // and four unlit badges.
  facts.append(
    statCard(
      small('verified_user', `filled ${text}`),
      'Trust Score',
      element('span', '', `${score}% `, element('span', text, labelOf(tier))),
    ),
    statCard(small('verified'), 'Verifications', verifications),
  )
  // Without any text the section is left out, heading included.
  if (!about) return [facts]
  const title = element('h3', 'mb-1 flex items-center gap-1.5 font-bold', small('format_quote'), 'About')
  return [element('section', '', title, element('p', 'whitespace-pre-line text-ink-2', about)), facts]
}

/** Stands in the details' place until they are there. */
export function placeholder(): HTMLElement {
  const bar = (look: string) => element('div', `rounded bg-well ${look}`)
  const tiles = element('div', 'mt-3 grid grid-cols-2 gap-2')
  // Four tiles match the grid when both optional facts are known.
  for (let n = 0; n < 4; n++) tiles.append(bar('h-16 rounded-lg'))
  const made = element(
    'div',
    'grid animate-pulse gap-2',
    bar('h-4 w-24'),
    bar('h-4'),
    bar('h-4 w-4/5'),
    tiles,
  )
  made.ariaLabel = 'Loading...'
  made.role = 'status'
  return made
}
