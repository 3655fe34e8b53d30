import { isTier, trustTiers } from '#core/trust/tiers.ts'

/** Where the long name isn't the short one. */
const memberLabels = new Map<string, string>([
  ['trusted', 'Trusted Member'],
  ['established', 'Established Member'],
  ['building', 'Building Trust'],
  ['new', 'New Member'],
])

/** "Trusted". A tier that the app doesn't know goes by the backend's word. */
export function trustTierLabel(tier?: string | null): string {
  const name = tier || 'new'
  return isTier(name) ? trustTiers[name].label : name.replace('_', ' ')
}

/** "Trusted Member". */
export const trustTierMemberLabel = (tier?: string | null): string =>
  memberLabels.get(tier || 'new') ?? trustTierLabel(tier)
