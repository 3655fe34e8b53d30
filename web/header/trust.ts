/*
 * Paints the trust score, tier, bar and verified badge from a profile. `tierOf` maps the profile's
 * tier to a key of `tiers`, which supplies both label and colour.
 */
import type { OwnProfile, TrustTier } from '#core/records/profile.ts'
import { tierOf } from '#core/trust/tiers.ts'
import { byId, setText } from './elements.ts'

const tiers: Record<TrustTier, { label: string; colour: string }> = {
  trusted: { label: 'Trusted Member', colour: '#22c55e' },
  established: { label: 'Established Member', colour: '#3b82f6' },
  building: { label: 'Building Trust', colour: '#eab308' },
  new: { label: 'New Member', colour: '#94a3b8' },
  at_risk: { label: 'At Risk', colour: '#ef4444' },
}

export function updateTrustDisplay(profile: Partial<OwnProfile>) {
  const { label, colour } = tiers[tierOf(profile.trust_tier)]
  // One string serves as text and as bar width: 73 gives `73%` for both, a missing score gives
  // `0%`.
  const score = `${profile.reputation_score ?? 0}%`
  setText(['user-trust-score'], score)
  setText(['user-trust-tier'], label)
  const bar = byId('user-trust-bar')
  if (bar) Object.assign(bar.style, { width: score, backgroundColor: colour })
  byId('user-verified-badge')?.classList.toggle('hidden', !profile.is_verified_identity)
}
