/*
 * Turns trust data into what a page shows: a tier into its label, with a fallback for unknown
 * ones, and a score change into a direction. Equal scores count as up.
 */
import type { TrustChange } from '#core/records/admin-users.ts'
import { isTier, trustTiers } from '#core/trust/tiers.ts'

export const tierLabel = (tier: string | null | undefined): string =>
  isTier(tier) ? trustTiers[tier].label : tier || 'Unknown'

/** Which style a change of somebody's trust score has. */
export function scoreChangeClass({ old_score, new_score }: TrustChange): 'unclear' | 'up' | 'down' {
  if (old_score == null || new_score == null) return 'unclear'
  return new_score >= old_score ? 'up' : 'down'
}
