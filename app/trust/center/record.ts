import type { TrustHistoryEntry } from '#core/records/trust.ts'
import { trustTiers } from '#core/trust/tiers.ts'

type Fields = Record<string, unknown>
const asFields = (value: unknown): Fields =>
  value && typeof value === 'object' && !Array.isArray(value) ? (value as Fields) : {}
const asNumber = (value: unknown) => Number(value) || 0
const asText = (value: unknown) => (typeof value === 'string' && value ? value : null)

/** Scores may have a fraction, and their difference then has a long tail. */
export const pointsBetween = (from: number, to: number) => Math.round((to - from) * 10) / 10

const PARTS = ['verification', 'community', 'behavior', 'maturity', 'spotlight'] as const
export type ScorePart = (typeof PARTS)[number]
/** The most points that each part can give, where the backend doesn't say. */
const MOST: Record<ScorePart, number> = {
  verification: 35,
  community: 30,
  behavior: 20,
  maturity: 15,
  spotlight: 10,
}

/** Somebody's own trust score as this screen uses it. */
export interface OwnScore {
  score: number
  tier: string
  nextTier: string | null
  pointsNeeded: number
  nextThreshold: number
  average: number
  most: Record<ScorePart, number>
  details: Record<ScorePart, Fields>
  badges: Fields | null
}

/** Older backends have other names for three of the fields. */
export function readScore(reply: unknown): OwnScore {
  const given = asFields(reply)
  const details = asFields(given.details || given.trust_score_details)
  const most = asFields(given.score_breakdown_max)
  const byPart = <T>(read: (part: ScorePart) => T) =>
    Object.fromEntries(PARTS.map(part => [part, read(part)])) as Record<ScorePart, T>
  return {
    score: asNumber(given.score) || asNumber(given.reputation_score),
    tier: asText(given.tier) ?? asText(given.trust_tier) ?? 'new',
    nextTier: asText(given.next_tier),
    pointsNeeded: asNumber(given.next_tier_pts_needed),
    nextThreshold: asNumber(given.next_tier_threshold),
    average: asNumber(given.community_avg_score) || 52,
    most: byPart(part => asNumber(most[part]) || MOST[part]),
    details: byPart(part => asFields(details[part])),
    badges: given.badges ? asFields(given.badges) : null,
  }
}

export type StepKey = 'email' | 'phone' | 'liveness' | 'gov_id'
export interface StepState {
  verified: boolean
  pending: boolean
  rejectionReason: string | null
}
export type Steps = Record<StepKey, StepState>

const step = (verified = false, pending = false, rejectionReason: string | null = null): StepState => ({
  verified,
  pending: pending && !verified,
  rejectionReason,
})
export const newSteps = (): Steps => ({ email: step(), phone: step(), liveness: step(), gov_id: step() })

/** What the score record says of the steps adds to what is known. */
export function addBadges(steps: Steps, badges: Fields): Steps {
  const known = (key: StepKey) => steps[key].verified || badges[key] === true
  const reviewed = (key: StepKey) =>
    step(known(key), badges[`${key}_pending`] === true, steps[key].rejectionReason)
  return {
    email: step(known('email')),
    phone: step(known('phone')),
    liveness: reviewed('liveness'),
    gov_id: reviewed('gov_id'),
  }
}

/** The status record has the last word on the steps. It comes in two forms. */
export function readStatus(steps: Steps, reply: unknown): Steps {
  const given = asFields(reply)
  if (!given.verifications) {
    const reviewed = (key: 'liveness' | 'gov_id') =>
      step(!!given[`${key}_verified`], !!given[`${key}_pending`], steps[key].rejectionReason)
    return {
      email: step(!!given.email_verified),
      phone: step(!!given.phone_verified),
      liveness: reviewed('liveness'),
      gov_id: reviewed('gov_id'),
    }
  }
  const verifications = asFields(given.verifications)
  const read = (key: StepKey) => {
    const { completed, pending, rejection_reason } = asFields(verifications[key])
    return step(!!completed, !!pending, asText(rejection_reason))
  }
  return { email: read('email'), phone: read('phone'), liveness: read('liveness'), gov_id: read('gov_id') }
}

export const readHistory = (reply: unknown): TrustHistoryEntry[] => {
  const list = Array.isArray(reply) ? reply : asFields(reply).history
  return Array.isArray(list) ? list : []
}

export interface ScoreItem {
  label: string
  /** Points; below 0 for a penalty. */
  value: number
  /** None for a penalty. */
  max: number | null
  hint: string
}

const rows: Record<
  Exclude<ScorePart, 'spotlight'>,
  [label: string, field: string, max: number, hint: string][]
> = {
  verification: [
    ['Email', 'email', 5, 'Verify your email address to earn 5 points.'],
    ['Phone', 'phone', 5, 'Verify your phone number for 5 points.'],
    ['Liveness Check', 'liveness', 10, 'Complete a quick selfie check to prove you are real.'],
    ['Government ID', 'gov_id', 15, 'Upload a passport, license, or national ID for 15 points.'],
  ],
  community: [
    ['Date Rating', 'date_rating_pts', 15, 'Go on dates and get positive reviews from your matches.'],
    [
      'Party Host Rating',
      'party_host_pts',
      10,
      'Host events in the Universe and earn ratings from attendees.',
    ],
    ['Would Meet Again', 'meet_again_pts', 5, 'Get "would meet again" responses from your dates.'],
  ],
  behavior: [
    ['Response Rate', 'response_pts', 5, 'Reply to messages you receive to build this score.'],
    ['Block History', 'block_pts', 5, 'Maintain respectful interactions. Low block count earns points.'],
    ['Report History', 'report_pts', 5, 'Keep your report count low by treating others with respect.'],
  ],
  maturity: [
    ['Account Age', 'age_pts', 7, 'Your account earns more points the longer it is active (30/90/180 days).'],
    [
      'Profile Completeness',
      'completeness_pts',
      5,
      'Add photos, a bio, and career details to fill this out.',
    ],
    [
      'Recent Activity',
      'activity_pts',
      3,
      'Use the app regularly. Active within the last 7 days earns full points.',
    ],
  ],
}
const penalties = [
  ['No-Show Penalty', 'noshow_penalty', 'You missed scheduled dates. Show up to restore these points.'],
  ['Ghost Penalty', 'ghost_penalty', 'You cancelled dates last-minute. Plan ahead to avoid this penalty.'],
] as const

export interface ScoreCategory {
  key: keyof typeof rows
  label: string
  icon: string
  score: number
  max: number
  items: ScoreItem[]
}

/** Where the points come from, card by card. */
export function categoriesOf(details?: OwnScore['details']): ScoreCategory[] {
  const card = (key: ScoreCategory['key'], label: string, icon: string): ScoreCategory => {
    const fields = details?.[key] ?? {}
    const items = rows[key].map(([name, field, max, hint]) => ({
      label: name,
      value: asNumber(fields[field]),
      max,
      hint,
    }))
    const taken = penalties
      .filter(([, field]) => key === 'behavior' && asNumber(fields[field]) > 0)
      .map(([name, field, hint]) => ({ label: name, value: -asNumber(fields[field]), max: null, hint }))
    return { key, label, icon, score: asNumber(fields.total), max: MOST[key], items: [...items, ...taken] }
  }
  return [
    card('verification', 'Verification', 'verified_user'),
    card('community', 'Community', 'groups'),
    card('behavior', 'Behavior', 'psychology'),
    card('maturity', 'Maturity', 'trending_up'),
  ]
}

/** Who begins has the lowest tier, too, but isn't told that they are a risk unless something happened. */
export const isBeginner = (own: OwnScore | null, categories: ScoreCategory[]): boolean =>
  own?.tier === 'at_risk' &&
  own.score <= 0 &&
  !categories.some(({ key, items }) => key === 'behavior' && items.some(item => item.value < 0))

const isTier = (tier: string): tier is keyof typeof trustTiers => Object.hasOwn(trustTiers, tier)
export const shortTier = (tier: string) => (isTier(tier) ? trustTiers[tier].label : tier)

/** Percent of the way from the tier's floor to the next tier. */
export function progressOf({ score, tier, nextTier, nextThreshold }: OwnScore): number {
  if (!nextTier || nextThreshold <= 0) return 100
  const floor = isTier(tier) ? trustTiers[tier].from : 0
  const percent = Math.round(((score - floor) / (nextThreshold - floor)) * 100)
  return Number.isFinite(percent) ? Math.min(100, Math.max(0, percent)) : 100
}

export interface Improvement {
  key: ScorePart
  label: string
  text: string
  icon: string
  gain: number
}
const improvements: Omit<Improvement, 'gain'>[] = [
  {
    key: 'verification',
    label: 'Complete verifications',
    text: 'Free to complete — no payment required.',
    icon: 'verified_user',
  },
  {
    key: 'community',
    label: 'Go on dates & host events',
    text: 'Get rated after dates. Host parties for host points.',
    icon: 'favorite',
  },
  {
    key: 'behavior',
    label: 'Be responsive & reliable',
    text: 'Reply to messages, show up to scheduled dates, never ghost.',
    icon: 'chat',
  },
  {
    key: 'maturity',
    label: 'Complete your profile',
    text: 'Add photos, bio, and career. Score also grows over time.',
    icon: 'person',
  },
  {
    key: 'spotlight',
    label: 'Host live sessions',
    text: 'Go live and earn points for stream time and calls.',
    icon: 'live_tv',
  },
]

/** What can still raise the score, the biggest gain first. */
export function improvementsOf(own: OwnScore | null): Improvement[] {
  const gain = (part: ScorePart) =>
    Math.max(0, pointsBetween(asNumber(own?.details[part].total), own?.most[part] ?? MOST[part]))
  return improvements
    .map(row => ({ ...row, gain: gain(row.key) }))
    .filter(row => row.gain > 0)
    .sort((a, b) => b.gain - a.gain)
}

const reasons = new Map([
  ['recalculation', 'Score updated'],
  ['verification_complete', 'Verification completed'],
  ['date_feedback', 'Date feedback received'],
  ['report_received', 'Report received'],
  ['noshow', 'No-show recorded'],
  ['ghost_detected', 'Ghost penalty applied'],
  ['inactivity_decay', 'Inactivity decay'],
  ['admin_adjustment', 'Admin adjustment'],
  ['spotlight', 'Live session completed'],
])
export const reasonLabel = (reason?: string) => reasons.get(reason ?? '') ?? (reason || 'Score updated')
