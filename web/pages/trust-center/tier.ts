/*
 * Turns tier names, which arrive as plain strings, into the words shown for them. The functions
 * differ on a name that `isTier` refuses: the label falls back to that of `new`, the description
 * to nothing, and the next tier to the name itself.
 */
import type { TrustTier } from '#core/records/profile.ts'
import { isTier, trustTiers } from '#core/trust/tiers.ts'

/**
 * A tier added to `TrustTier` doesn't compile until it has a text here.
 */
export const TIER_DESCRIPTIONS: Record<TrustTier, string> = {
  trusted: 'You have a strong reputation in the community.',
  established: 'Your trust is well-established with the community.',
  building: 'You are building trust. Keep completing verifications and dates!',
  new: 'Welcome! Complete verifications and engage to build your trust.',
  at_risk: 'Your trust score is low. Complete verifications to improve it.',
}

export const tierLabel = (tier: string): string => trustTiers[isTier(tier) ? tier : 'new'].label
export const tierDescription = (tier: string): string => (isTier(tier) ? TIER_DESCRIPTIONS[tier] : '')
/** A next tier that is new here goes by the backend's word. */
export const nextTierLabel = (tier: string | null): string =>
  isTier(tier) ? trustTiers[tier].label : (tier ?? '')
