/*
 * Turns the GeoJSON replies of the two services into one list of places. `read` handles the shared
 * shape and the coordinates, while each service brings its own function for name and address.
 * Missing or oddly typed fields become empty text or null instead of errors.
 */
import type { GeocodeResult } from '#core/globals/modals.ts'

interface Feature {
  geometry?: { coordinates?: unknown[] } | null
  properties?: Record<string, unknown> | null
}

const NAMELESS = 'Location'
const textOf = (value: unknown) => (typeof value === 'string' ? value : '')
const numberOf = (value: unknown) => (typeof value === 'number' ? value : null)

const read =
  (words: (properties: Record<string, unknown>) => Pick<GeocodeResult, 'name' | 'address'>) =>
  (reply: unknown): GeocodeResult[] => {
    const features = (reply as { features?: Feature[] } | null)?.features
    if (!Array.isArray(features)) return []
    return features.map(feature => {
      // GeoJSON puts the longitude before the latitude.
      const [lng, lat] = feature?.geometry?.coordinates ?? []
      return { ...words(feature?.properties ?? {}), lat: numberOf(lat), lng: numberOf(lng) }
    })
  }

export const readMapbox = read(properties => {
  const name = textOf(properties.name) || textOf(properties.full_address)
  const place = textOf(properties.place_formatted)
  // With only the place "Lyon" known, both name and address are "Lyon"; with nothing known, the
  // address stays empty.
  return { name: name || place || NAMELESS, address: [name, place].filter(Boolean).join(', ') }
})

export const readPhoton = read(properties => {
  const [name, street, city, state, country] = ['name', 'street', 'city', 'state', 'country'].map(key =>
    textOf(properties[key]),
  )
  const short = name || street || city || country || NAMELESS
  // The set drops repeats, so a city named Paris in Paris gives "Paris, France".
  const parts = new Set([name, street, city, state, country].filter(Boolean))
  return { name: short, address: [...parts].join(', ') || short }
})
