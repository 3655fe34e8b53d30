import type { Party } from '#core/records/parties.ts'
import { pluralize } from '#ui/time.ts'
import { getDistanceKm } from '../map/view.ts'

type Located = Pick<Partial<Party>, 'latitude' | 'longitude' | 'address' | 'party_title'>
export type Travel = 'walking' | 'transit' | 'driving'

/** By the radius of the earth in both. */
const MILES_PER_KM = 3958.8 / 6371
/** At an easy pace. */
const MINUTES_PER_MILE = 20
const SHORTEST_WALK = 6

const pointOf = ({ latitude, longitude }: Located) =>
  latitude && longitude ? `${latitude},${longitude}` : ''

/** The party on a public map, as near as the caller may know. */
export function searchAddress(party: Located): string {
  const query = pointOf(party) || encodeURIComponent(party.address || party.party_title || 'party')
  return `${__MAPS_ORIGIN__}/maps/search/?api=1&query=${query}`
}

export function directionsAddress(party: Located, by: Travel): string {
  const goal = pointOf(party)
  if (!goal) return searchAddress(party)
  return `${__MAPS_ORIGIN__}/maps/dir/?api=1&destination=${goal}&travelmode=${by}`
}

/** "~20 minutes" on foot; a dash when nobody knows how far it is. */
export function walkingTime(
  { distance_miles, latitude, longitude }: Located & Pick<Partial<Party>, 'distance_miles'>,
  here?: { lat: number; lng: number },
): string {
  const miles =
    distance_miles ??
    (here && latitude && longitude
      ? getDistanceKm(here.lat, here.lng, latitude, longitude) * MILES_PER_KM
      : null)
  if (miles === null) return '—'
  return `~${pluralize(Math.max(SHORTEST_WALK, Math.round(miles * MINUTES_PER_MILE)), 'minute')}`
}
