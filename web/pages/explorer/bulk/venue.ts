import type { DiscoveryCardProfile } from '../search/card.ts'

/** Kinds of places by the interest that they suit. */
const venues = new Map([
  ['Coffee', 'Cafe'],
  ['Tea', 'Tea House'],
  ['Wine', 'Wine Bar'],
  ['Beer', 'Brewery'],
  ['Cocktails', 'Bar'],
  ['Food', 'Restaurant'],
  ['Sushi', 'Sushi Restaurant'],
  ['Hiking', 'Park'],
  ['Running', 'Park'],
  ['Nature', 'Park'],
  ['Photography', 'Park'],
  ['Yoga', 'Yoga Studio'],
  ['Movies', 'Cinema'],
  ['Music', 'Live Music Venue'],
  ['Art', 'Art Gallery'],
  ['Books', 'Bookstore'],
  ['Gaming', 'Gaming Cafe'],
  ['Dancing', 'Club'],
  ['Fitness', 'Gym'],
])
export const venueFor = (interest: string): string => venues.get(interest) ?? interest

/** What more than half of the chosen people share with this person. Those whom the page no longer shows count, too. */
export function dominantInterest(
  cards: readonly Pick<DiscoveryCardProfile, 'id' | 'shared_interest_names'>[],
  chosen: readonly string[],
): string | undefined {
  const counts = new Map<string, number>()
  for (const { id, shared_interest_names } of cards)
    if (chosen.includes(id))
      for (const name of shared_interest_names ?? []) counts.set(name, (counts.get(name) ?? 0) + 1)
  return [...counts].find(([, count]) => count > chosen.length / 2)?.[0]
}
