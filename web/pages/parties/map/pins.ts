/*
 * Turns party records into what the map draws: a pin with a popup for each party with a place, a
 * pin for the viewer, and a circle for parties that lie close together. Pins carry functions for
 * their face and popup, so elements come into being only when these are called. A popup knows just
 * its party's id and hands that to `window.partyMapApp` when its button is pressed.
 */
import './pins.css'
import type { MapOptions, MapPin, Place } from '#core/globals/map.ts'
import type { Party } from '#core/records/parties.ts'
import { element, icon } from '#web/frame/dom.ts'
import { formatPartyDate } from '../party/format.ts'
import { getPartyTypeLabel } from '../party/types.ts'

/** Pixels. */
const PIN = 32
const OWN = 16

/** Numbers as hosts wrote them, where they wrote any. */
function agesOf({ age_requirement_min: youngest, age_requirement_max: oldest }: Party): string {
  // Zero counts as not given, like null: 21 and 45 read "21-45", 21 alone "21+", 45 alone "up to
  // 45".
  if (youngest && oldest) return `${youngest}-${oldest}`
  if (youngest) return `${youngest}+`
  return oldest ? `up to ${oldest}` : 'any'
}

/**
 * What hosts wrote goes in as strings for `element` and has to show up as text: a title such as
 * `<img src=x>` must not become markup.
 */
function popupOf(party: Party): HTMLElement {
  const { distance_miles: miles, host_nickname, host_is_verified } = party
  const button = Object.assign(element('button', '', 'View Details'), { type: 'button' })
  button.addEventListener('click', async () => {
    // The busy mark doubles as a lock: while the details are being fetched, further clicks do
    // nothing.
    if (button.ariaBusy) return
    button.ariaBusy = 'true'
    await window.partyMapApp?.viewPartyDetails(party.party_id)
    button.ariaBusy = null
  })
  const lines = [
    miles == null ? 'Distance unknown' : `${miles} mi away`,
    formatPartyDate(party.party_date),
    `Age: ${agesOf(party)}`,
    `Guests: ${party.current_guests_count ?? 0}/${party.max_guests ?? '?'}`,
    `Host: ${host_nickname ?? ''}${host_is_verified ? ' ✓' : ''}`,
  ]
  return element(
    'div',
    'party-popup',
    element('h3', '', party.party_title ?? ''),
    element('p', 'kind', getPartyTypeLabel(party.party_type)),
    ...lines.map(line => element('p', '', line)),
    button,
  )
}

/**
 * Compares with null rather than by truthiness, because 0 is a valid latitude and longitude. One
 * missing half makes the whole place undefined.
 */
export const placeOf = ({ latitude, longitude }: Party): Place | undefined =>
  latitude == null || longitude == null ? undefined : [latitude, longitude]

/** Of those parties that say where they are. */
export const pinsOf = (parties: readonly Party[]): MapPin[] =>
  parties.flatMap(party => {
    // An empty array vanishes in `flatMap`, so parties without a place leave no gap in the list.
    const at = placeOf(party)
    if (!at) return []
    return {
      at,
      size: PIN,
      name: party.party_title || 'Party',
      face: () => element('span', 'party-marker', icon('celebration')),
      popup: () => popupOf(party),
      above: PIN / 2,
    }
  })

export const ownPin = (at: Place): MapPin => ({
  at,
  size: OWN,
  name: 'Your Location',
  face: () => element('span', 'user-location-marker'),
  popup: () => element('div', '', 'Your Location'),
  above: OWN / 2,
})

const sizes = [
  { upTo: 5, name: 'small', size: 40 },
  { upTo: 10, name: 'medium', size: 50 },
  { upTo: Number.POSITIVE_INFINITY, name: 'large', size: 60 },
]
/** Parties that would lie on each other come as one circle, which grows with their number. */
export const clusterOf: NonNullable<MapOptions['cluster']> = count => {
  // The first limit that fits wins, so `sizes` must stay in ascending order. A count of 6 passes
  // over 5 and stops at 10, which gives medium and 50 pixels. The last limit is infinite, so some
  // entry fits any real count and the `!` holds.
  const { name, size } = sizes.find(({ upTo }) => count <= upTo)!
  return {
    size,
    name: `${count} parties`,
    face: () => element('span', `marker-cluster-custom marker-cluster-${name}`, String(count)),
  }
}
