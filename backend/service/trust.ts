import type { TrustTier } from '#core/records/profile.ts'
import type { VerificationResult } from '#core/records/realtime.ts'
import type { Person, World } from '../world.ts'

const BANDS: [from: number, tier: TrustTier][] = [
  [80, 'trusted'],
  [60, 'established'],
  [40, 'building'],
  [20, 'new'],
]

export const tierOf = (score: number): TrustTier => BANDS.find(([from]) => score >= from)?.[1] ?? 'at_risk'

/** Gives or takes trust points, and tells the person. */
export function award(world: World, person: Person, points: number, reason: string) {
  const { profile } = person
  const old_score = profile.reputation_score ?? 0
  const new_score = Math.min(100, Math.max(0, old_score + points))
  const tier = tierOf(new_score)
  const tier_crossed = tier !== tierOf(old_score)
  Object.assign(profile, { reputation_score: new_score, trust_tier: tier })
  const change = { delta: new_score - old_score, old_score, new_score }
  if (change.delta) world.emit(person, 'trust_score_changed', { ...change, reason })
  return { ...change, tier, tier_crossed }
}

/** Announces how a face or document check ended; a passed one earns its points once. */
export function verdict(world: World, person: Person, type: 'liveness' | 'gov_id', refusedFor?: string) {
  const { profile } = person
  const field = type === 'liveness' ? 'liveness_verified' : 'is_verified_identity'
  const points = refusedFor || profile[field] ? 0 : type === 'liveness' ? 10 : 15
  if (!refusedFor) {
    profile[field] = true
    profile.verified_date_time = new Date(world.now()).toISOString()
    profile.verification_provider ??= 'Lumora'
  }
  const result: VerificationResult = {
    type,
    result: refusedFor ? 'rejected' : 'approved',
    rejection_reason: refusedFor ?? null,
    ...award(world, person, points, `${type}_verified`),
  }
  world.emit(person, 'verification_result', result)
}
