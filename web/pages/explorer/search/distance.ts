import type { DiscoveryCardProfile } from './card.ts'

/** "3 miles away". Who hides the exact distance has words of their own for it. */
export function distanceText({
  fuzzy_distance,
  distance,
  location,
}: Pick<DiscoveryCardProfile, 'fuzzy_distance' | 'distance' | 'location'>): string {
  if (fuzzy_distance) return fuzzy_distance
  if (typeof distance !== 'number') return location ?? ''
  const miles = Math.round(distance)
  return miles < 1 ? 'Less than a mile away' : `${miles} ${miles === 1 ? 'mile' : 'miles'} away`
}
