import type { TrustTier } from '#core/records/profile.ts'
import { isTier } from '#core/trust/tiers.ts'

/** In place of the sheet's colours, where the shared module is missing. */
const colours: Record<TrustTier, string> = {
  trusted: '#22c55e',
  established: '#3b82f6',
  building: '#eab308',
  new: '#9ca3af',
  at_risk: '#ef4444',
}

export const tierColour = (tier: string): string =>
  window.TrustTierColors?.get(tier) ?? colours[isTier(tier) ? tier : 'new']
