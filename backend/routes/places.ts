/*
 * Answers address searches from a fixed table of places, with no outside service. The two geocoder
 * routes turn words into places and a point into an address, while the photon route returns places
 * as GeoJSON features. The table is shared by the handlers, so each works on filtered copies or
 * only reads it. Distances are plain differences in degrees, good enough to rank places of one
 * city.
 */
import { routes } from '../kit.ts'

/**
 * The handlers unpack this tuple by position, and latitude stands before longitude.
 */
type Place = [name: string, street: string, city: string, lat: number, lng: number]
const places: Place[] = [
  ['Central Park Cafe', 'Central Park West', 'New York', 40.7736, -73.9712],
  ['Harbour Light Books', 'Front Street', 'Brooklyn', 40.7031, -73.9895],
  ['The Green Kettle', 'Bleecker Street', 'New York', 40.7297, -74.0014],
  ['Rooftop Sunday', 'Wythe Avenue', 'Brooklyn', 40.7221, -73.9579],
  ['Paper Moon Cinema', 'Steinway Street', 'Queens', 40.7643, -73.9171],
  ['Central Bakery', 'Fulton Street', 'Brooklyn', 40.6827, -73.9754],
  ['Riverside Park', 'Riverside Drive', 'New York', 40.8011, -73.9723],
  ['Park Slope Swim Hall', '7th Avenue', 'Brooklyn', 40.6681, -73.9806],
  // One of each kind that people are sent to by what they like.
  ['Little Lantern Art Gallery', 'Orchard Street', 'New York', 40.7188, -73.9901],
  ['Jasmine Tea House', 'Mott Street', 'New York', 40.7155, -73.9985],
  ['Corner Wine Bar', 'Smith Street', 'Brooklyn', 40.6852, -73.9911],
  ['Copper Tun Brewery', 'Berry Street', 'Brooklyn', 40.7202, -73.9598],
  ['Slow Sunday Sushi Restaurant', 'Vernon Boulevard', 'Queens', 40.7425, -73.9537],
  ['Morning Mat Yoga Studio', 'Court Street', 'Brooklyn', 40.6878, -73.9935],
  ['Velvet Stage Live Music Venue', 'Ludlow Street', 'New York', 40.7203, -73.9884],
  ['Second Chapter Bookstore', 'Prince Street', 'New York', 40.7236, -73.9961],
  ['Player Two Gaming Cafe', 'Grand Street', 'New York', 40.7172, -73.9903],
  ['Night Heron Club', 'Bogart Street', 'Brooklyn', 40.7056, -73.9332],
  ['Steady Climb Gym', 'Jackson Avenue', 'Queens', 40.7465, -73.9459],
]

/** As people call it: nobody knows a house by its coordinates. */
const addressOf = ([name, street, city]: Place) => `${name}, ${street}, ${city}, New York, United States`
/**
 * Makes up a house number from 1 to 240 that stays the same for the same point: 40.7736 and
 * -73.9712 add up to -33.1976, which gives 331976, remainder 56, house 57.
 */
const houseAt = (lat: number, lng: number) => 1 + (Math.abs(Math.round((lat + lng) * 10_000)) % 240)
/** Degrees. Farther away, this stand-in knows no street. */
const KNOWN = 0.25

/** Stand-ins for the place searches: a few places of the demo people's city, the nearest first. */
export default routes(on => {
  const open = (...query: string[]) => ({ open: true, query })
  on.get(
    '/local/geocoder/search',
    ({ query }) => {
      // Each word must occur somewhere in the address, in whatever order: "Brooklyn, smith" finds
      // the Corner Wine Bar. Without a query there are no words, and every place passes.
      const words = query.q?.toLowerCase().split(/[\s,]+/) ?? []
      // Only the middle of the box counts, as the point to sort by; places outside it are still
      // returned. Without a box all distances are 0, and the stable sort keeps the table's order.
      const [west = 0, south = 0, east = 0, north = 0] = query.viewbox?.split(',').map(Number) ?? []
      const far = ([, , , lat, lng]: Place) =>
        query.viewbox ? Math.hypot(lat - (south + north) / 2, lng - (west + east) / 2) : 0
      // The filter makes a new array, so sorting does not reorder the shared table.
      return places
        .filter(place => words.every(word => addressOf(place).toLowerCase().includes(word)))
        .sort((a, b) => far(a) - far(b))
        .slice(0, Number(query.limit ?? 10))
        .map(place => ({
          display_name: addressOf(place),
          lat: String(place[3]),
          lon: String(place[4]),
        }))
    },
    open('format', 'q', 'limit', 'addressdetails', 'viewbox', 'bounded'),
  )
  on.get(
    '/local/geocoder/reverse',
    ({ query }) => {
      const [lat, lng] = [Number(query.lat), Number(query.lon)]
      const far = (place: Place) => Math.hypot(place[3] - lat, place[4] - lng)
      const nearest = places.reduce((a, b) => (far(b) < far(a) ? b : a))
      // Written as a negation so that NaN ends here too: a missing or unreadable coordinate makes
      // every distance NaN, which "far(nearest) >= KNOWN" would let through.
      if (!(far(nearest) < KNOWN)) return { error: 'Unable to geocode' }
      const [, street, city] = nearest
      return {
        display_name: `${houseAt(lat, lng)} ${street}, ${city}, New York, United States`,
        lat: query.lat,
        lon: query.lon,
      }
    },
    open('lat', 'lon', 'format', 'addressdetails'),
  )
  on.get(
    '/local/photon/api/',
    ({ query }) => {
      const text = query.q?.toLowerCase() ?? ''
      const far = ([, , , lat, lng]: Place) =>
        query.lat ? Math.hypot(lat - Number(query.lat), lng - Number(query.lon)) : 0
      // Unlike the geocoder, this looks for the whole text as one piece: "smith street brooklyn"
      // matches, "brooklyn smith" does not.
      const found = places.filter(([name, street, city]) =>
        `${name} ${street} ${city}`.toLowerCase().includes(text),
      )
      // GeoJSON puts longitude first, the reverse of the table.
      const features = found
        .sort((a, b) => far(a) - far(b))
        .slice(0, Number(query.limit ?? 5))
        .map(([name, street, city, lat, lng]) => ({
          type: 'Feature',
          geometry: { type: 'Point', coordinates: [lng, lat] },
          properties: { name, street, city, state: 'New York', country: 'United States' },
        }))
      return { type: 'FeatureCollection', features }
    },
    { open: true, query: ['q', 'limit', 'lat', 'lon'] },
  )
})
