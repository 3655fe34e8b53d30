/*
 * Asks a geocoding service for places by text and for the name of a point. Both go through ask and
 * check what comes back, so callers only see places with valid coordinates and a name. A refusal
 * gives undefined, but an abort or a network failure rejects, and callers have to catch it.
 */
import { photoAddress } from '../../../person/photo-address.ts'
import type { ConfirmedLocation } from '../form.ts'

const { address: GEOCODER_BASE_URL, contact: GEOCODER_CONTACT } = __GEOCODER__
const MOST = 5
/** Degrees around the person within which places come first. */
const AROUND = 0.1

type Point = Pick<ConfirmedLocation, 'lat' | 'lng'>

/** Nothing when the service refuses. */
async function ask(path: string, query: Record<string, string>, signal: AbortSignal): Promise<unknown> {
  const reply = await fetch(`${photoAddress(GEOCODER_BASE_URL)}/${path}?${new URLSearchParams(query)}`, {
    headers: { 'User-Agent': `Lumora/1.0 (${GEOCODER_CONTACT})` },
    signal,
  })
  if (reply.ok) return reply.json()
}

function locationOf(found: unknown): ConfirmedLocation | [] {
  // Object turns null or undefined into an empty object, so taking it apart can't throw.
  const { lat, lon, display_name } = Object(found)
  const place = { lat: Number.parseFloat(lat), lng: Number.parseFloat(lon), display_name }
  // Coordinates that couldn't be read are NaN, and every comparison with NaN is false, so they
  // fail here too.
  const isPlace = Math.abs(place.lat) <= 90 && Math.abs(place.lng) <= 180
  // The empty list makes flatMap leave the entry out.
  return isPlace && display_name && typeof display_name === 'string' ? place : []
}

/** Places of that name or address, those near the person first. */
export async function findPlaces(
  text: string,
  near: Point | undefined,
  signal: AbortSignal,
): Promise<ConfirmedLocation[] | undefined> {
  // West, south, east, north: near lat 40.7, lng -74 that is about -74.1, 40.6, -73.9, 40.8. With
  // bounded 0, places outside can still be found.
  const edges = near && [near.lng - AROUND, near.lat - AROUND, near.lng + AROUND, near.lat + AROUND]
  const reply = await ask(
    'search',
    {
      format: 'json',
      q: text,
      limit: String(MOST),
      addressdetails: '1',
      ...(edges && { viewbox: edges.join(','), bounded: '0' }),
    },
    signal,
  )
  return Array.isArray(reply) ? reply.flatMap(locationOf).slice(0, MOST) : undefined
}

/** What there is at a point. */
export async function namePlace({ lat, lng }: Point, signal: AbortSignal): Promise<string | undefined> {
  const query = { lat: String(lat), lon: String(lng), format: 'json', addressdetails: '1' }
  const { display_name } = Object(await ask('reverse', query, signal))
  return display_name && typeof display_name === 'string' ? display_name : undefined
}
