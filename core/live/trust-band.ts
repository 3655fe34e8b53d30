/*
 * Turns a trust score into a label and a colour by way of its tier, so that both change at the
 * same scores.
 */
import type { TrustTier } from '../records/profile.ts'
import { tierOfScore, trustTiers } from '../trust/tiers.ts'

const colours: Record<TrustTier, string> = {
  trusted: '#10b981',
  established: '#3b82f6',
  building: '#f59e0b',
  new: '#6b7280',
  at_risk: '#ef4444',
}

/** How live rooms show a trust score from 0 to 100. */
export function trustBand(score: number): { label: string; colour: string } {
  const tier = tierOfScore(score)
  return { label: trustTiers[tier].label, colour: colours[tier] }
}
