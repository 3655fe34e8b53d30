import { beginsAt } from '#core/parties/timing.ts'
import type { Party } from '#core/records/parties.ts'

export const PARTY_ORDERS = [
  { value: 'recommended', label: 'Recommended' },
  { value: 'distance', label: 'Distance' },
  { value: 'date', label: 'Date' },
] as const
export type PartyOrder = (typeof PARTY_ORDERS)[number]['value']

const measures: Partial<Record<PartyOrder, (party: Party) => number>> = {
  // Whoever says nothing of where they are may be next door.
  distance: party => party.distance_miles ?? 0,
  date: party => beginsAt(party) ?? Number.MAX_VALUE,
}

/** The order of the backend, the nearest or the earliest first. */
export function sortParties(parties: readonly Party[], by: PartyOrder): readonly Party[] {
  const measure = measures[by]
  return measure ? [...parties].sort((one, other) => measure(one) - measure(other)) : parties
}
