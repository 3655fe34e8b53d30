import { tierColours } from '#core/look/tokens.ts'
import type { TrustTier } from '#core/records/profile.ts'

/** From best to worst. A tier begins at the trust score `from`. Its colour stands on the dark seal only. */
export const trustTiers: Record<TrustTier, { label: string; from: number; colour: string }> = {
  trusted: { label: 'Trusted', from: 80, colour: tierColours.trusted },
  established: { label: 'Established', from: 60, colour: tierColours.established },
  building: { label: 'Building', from: 40, colour: tierColours.building },
  new: { label: 'New', from: 20, colour: tierColours.new },
  at_risk: { label: 'At Risk', from: 0, colour: tierColours.at_risk },
}

export const isTier = (value: unknown): value is TrustTier =>
  typeof value === 'string' && Object.hasOwn(trustTiers, value)

/** What the backend sent as a tier; anything that is none counts as new. */
export const tierOf = (value: unknown): TrustTier => (isTier(value) ? value : 'new')

/** For places that know a score only. */
export const tierOfScore = (score: number): TrustTier =>
  (Object.keys(trustTiers) as TrustTier[]).find(tier => score >= trustTiers[tier].from) ?? 'at_risk'

/** The name of the tier's colour among the site's style variables. */
export const tierVariable = (tier: string) => `--trust-tier-${tier === 'at_risk' ? 'at-risk' : tier}`
