import type { TrustHistoryEntry } from '#core/records/trust.ts'
import { isTier, trustTiers } from '#core/trust/tiers.ts'

type Fields = Record<string, unknown>
const asFields = (value: unknown): Fields =>
  value && typeof value === 'object' && !Array.isArray(value) ? (value as Fields) : {}
export const asNumber = (value: unknown) => Number(value) || 0
const asText = (value: unknown) => (typeof value === 'string' && value ? value : null)

/** Scores may have a fraction, and their difference then has a long tail. */
export const pointsBetween = (from: number, to: number) => Math.round((to - from) * 10) / 10

const PARTS = ['verification', 'community', 'behavior', 'maturity', 'spotlight'] as const
export type ScorePart = (typeof PARTS)[number]
/** The most points that each part can give, where the backend doesn't say. */
export const MOST: Record<ScorePart, number> = {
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

/** Percent of the way from the tier's floor to the next tier. */
export function progressOf({ score, tier, nextTier, nextThreshold }: OwnScore): number {
  if (!nextTier || nextThreshold <= 0) return 100
  const floor = isTier(tier) ? trustTiers[tier].from : 0
  const percent = Math.round(((score - floor) / (nextThreshold - floor)) * 100)
  return Number.isFinite(percent) ? Math.min(100, Math.max(0, percent)) : 100
}
