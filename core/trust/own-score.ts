import { isTier, trustTiers } from './tiers.ts'

/** A record whose fields nobody has promised. */
export type Fields = Record<string, unknown>
export const asFields = (value: unknown): Fields =>
  value && typeof value === 'object' && !Array.isArray(value) ? (value as Fields) : {}
export const asNumber = (value: unknown) => Number(value) || 0
export const asText = (value: unknown) => (typeof value === 'string' && value ? value : null)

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

/** Somebody's own trust score, with a value for all that the backend may leave out. */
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
  profileSecureId: string | null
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
    profileSecureId: asText(given.profile_secure_id),
  }
}

/** Percent of the way from the tier's floor to the next tier. */
export function progressOf({ score, tier, nextTier, nextThreshold }: OwnScore): number {
  if (!nextTier || nextThreshold <= 0) return 100
  const floor = isTier(tier) ? trustTiers[tier].from : 0
  const percent = Math.round(((score - floor) / (nextThreshold - floor)) * 100)
  return Number.isFinite(percent) ? Math.min(100, Math.max(0, percent)) : 100
}

/** How many points a part can still bring. */
export const gainOf = (own: OwnScore | null, part: ScorePart): number =>
  Math.max(0, pointsBetween(asNumber(own?.details[part].total), own?.most[part] ?? MOST[part]))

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
/** Why a score changed; a reason that is new here goes by the backend's word. */
export const historyReasonLabel = (reason?: string | null): string =>
  reasons.get(reason ?? '') ?? (reason || 'Score updated')
