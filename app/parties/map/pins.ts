import { startOf } from '#core/parties/timing.ts'
import type { Party } from '#core/records/parties.ts'
import {
  matchesVibeFilter,
  type PartyVibeStyle,
  partyDisplayName,
  partyIdOf,
  partyVibeStyle,
  type VibeFilter,
} from '../party-vibes.ts'

/** What the map shows of a party. */
export interface PartyPin {
  id: number | undefined
  at: [latitude: number, longitude: number]
  vibe: PartyVibeStyle
  /** It is of another vibe than the one that is looked for. */
  isFaint: boolean
  name: string
  host: string
  /** Who comes, when, and how far it is. */
  facts: string
}

function factsOf(party: Party): string {
  const day = startOf(party)?.toLocaleDateString(undefined, {
    weekday: 'short',
    month: 'short',
    day: 'numeric',
  })
  const miles = party.distance_miles ?? party.distance
  return [
    day,
    `${party.attendee_count ?? party.current_guests_count ?? 0} going`,
    typeof miles === 'number' && `${miles.toFixed(1)} miles`,
  ]
    .filter(Boolean)
    .join(' · ')
}

/** Those parties that have a place. */
export const pinsOf = (parties: readonly Party[], filter: VibeFilter): PartyPin[] =>
  parties.flatMap(party => {
    const { latitude, longitude } = party
    if (!latitude || !longitude) return []
    const host = party.host_name || party.host_nickname
    return {
      id: partyIdOf(party),
      at: [latitude, longitude],
      vibe: partyVibeStyle(party),
      isFaint: !matchesVibeFilter(party, filter),
      name: partyDisplayName(party),
      host: host ? `${host}${party.host_is_verified ? ' ✓' : ''}` : '',
      facts: factsOf(party),
    }
  })

/** What stands for several pins: their number and colour. Those of the wanted vibe count, if there are any. */
export function badgeOf(pins: readonly PartyPin[]) {
  const wanted = pins.filter(({ isFaint }) => !isFaint)
  const counted = wanted.length ? wanted : pins
  return { count: counted.length, vibe: counted[0]!.vibe, isFaint: !wanted.length }
}
