/*
 * Finds places for a typed address and offers this on `window.GeocodeUtils`. Mapbox is asked first
 * if there is a token; Photon steps in when there is none or when Mapbox refuses or fails. A
 * search whose requests fail ends in an empty list rather than an error. The debounced form
 * gathers its callers in `waiting` and gives them all the result of the last query.
 */
import type { GeocodeModule, GeocodeResult } from '#core/globals/modals.ts'
import { readMapbox, readPhoton } from './geojson.ts'

type Settle = (places: GeocodeResult[]) => void

/** The debounced search that waits for its time, with everybody who gets its list. */
let timer: ReturnType<typeof setTimeout> | undefined
const waiting: Settle[] = []
let lastProvider: GeocodeModule['lastProvider'] = null

function settleAll(calls: Settle[], places: GeocodeResult[]) {
  for (const settle of calls) settle(places)
}

/** The service's list, or undefined when it refuses. */
async function ask(provider: 'mapbox' | 'photon', query: Record<string, string>) {
  const address = provider === 'mapbox' ? geocode.MAPBOX_URL : geocode.PHOTON_URL
  const reply = await fetch(`${address}?${new URLSearchParams(query)}`)
  if (!reply.ok) {
    if (provider === 'mapbox' && [401, 429].includes(reply.status))
      console.warn('Geocode: Mapbox unavailable, using Photon')
    return
  }
  // Set once a reply is good; a refusal leaves the earlier value.
  lastProvider = provider
  return (provider === 'mapbox' ? readMapbox : readPhoton)(await reply.json())
}

function near(proximity = ''): Record<string, string> {
  // `Number('')` would be 0, a real coordinate, so an empty part is made NaN and the bias is
  // dropped.
  const [lon, lat] = proximity.split(',').map(part => (part.trim() ? Number(part) : Number.NaN))
  return Number.isFinite(lat) && Number.isFinite(lon) ? { lat: String(lat), lon: String(lon) } : {}
}

const geocode: GeocodeModule = {
  MIN_QUERY_LENGTH: 2,
  MAX_RESULTS: 5,
  DEBOUNCE_MS: 300,
  MAPBOX_URL: import.meta.env.VITE_MAPBOX_URL || 'https://api.mapbox.com/search/geocode/v6/forward',
  /** Where none is configured, the local backend's stand-in answers. */
  PHOTON_URL: import.meta.env.VITE_PHOTON_URL || '/local/photon/api/',
  get lastProvider() {
    return lastProvider
  },
  getMapboxToken: () => window.AppConfig?.MAPBOX_ACCESS_TOKEN ?? '',

  async searchAddress(query, { proximity } = {}) {
    const q = query?.trim() ?? ''
    if (q.length < geocode.MIN_QUERY_LENGTH) return []
    const limit = String(geocode.MAX_RESULTS)
    const access_token = geocode.getMapboxToken()
    if (access_token)
      try {
        const places = await ask('mapbox', {
          q,
          access_token,
          limit,
          types: 'address,place',
          ...(proximity && { proximity }),
        })
        // An empty list counts as an answer too, so Photon isn't asked when Mapbox merely finds
        // nothing.
        if (places) return places
      } catch (error) {
        console.warn('Geocode: Mapbox failed, using Photon:', (error as Error).message)
      }
    try {
      return (await ask('photon', { q, limit, ...near(proximity) })) ?? []
    } catch (error) {
      console.warn('Geocode: Photon request failed:', (error as Error).message)
      return []
    }
  },

  searchAddressDebounced(query, options) {
    // Each call drops the search that was waiting, but not its caller, who stays in `waiting` for
    // the next result.
    clearTimeout(timer)
    const q = query?.trim() ?? ''
    return new Promise(settle => {
      waiting.push(settle)
      // A query that has become too short starts no timer, so everybody waiting must be answered
      // here.
      if (q.length < geocode.MIN_QUERY_LENGTH) return settleAll(waiting.splice(0), [])
      timer = setTimeout(async () => {
        // Emptied before the search begins: whoever calls while it runs belongs to the next timer
        // and must not get this list.
        const calls = waiting.splice(0)
        settleAll(calls, await geocode.searchAddress(q, options))
      }, geocode.DEBOUNCE_MS)
    })
  },

  cancelPending() {
    clearTimeout(timer)
    // Reaches only callers still waiting for the timer; a search already under way goes on and
    // answers its own.
    settleAll(waiting.splice(0), [])
  },
}
window.GeocodeUtils = geocode
