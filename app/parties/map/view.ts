import { partyKeys } from '#core/storage/parties.ts'
import type { Centre } from '../filter/filters.ts'

export interface MapView extends Centre {
  zoom: number
}

/** Close enough to see who celebrates around the corner. */
export const NEAR = 14
const WORLD: MapView = { lat: 20, lng: 0, zoom: 2 }
/** From farther away, a view isn't worth remembering, and none is restored. */
const LEAST_SAVED = 6
const LEAST_RESTORED = 3
/** Milliseconds. */
const LASTS = 30 * 24 * 3_600_000

const EARTH_KM = 6371

/** Along the earth's surface. */
export function getDistanceKm(lat1: number, lng1: number, lat2: number, lng2: number): number {
  const half = (degrees: number) => Math.sin((degrees * Math.PI) / 360) ** 2
  const cos = (degrees: number) => Math.cos((degrees * Math.PI) / 180)
  const chord = half(lat2 - lat1) + cos(lat1) * cos(lat2) * half(lng2 - lng1)
  return 2 * EARTH_KM * Math.asin(Math.min(1, Math.sqrt(chord)))
}

export function saveLastView({ lat, lng, zoom }: MapView): void {
  if (zoom < LEAST_SAVED) return
  try {
    localStorage.setItem(partyKeys.lastView, JSON.stringify({ lat, lng, zoom, ts: Date.now() }))
  } catch {}
}

function readLastView(): MapView | undefined {
  try {
    const { lat, lng, zoom, ts } = Object(JSON.parse(localStorage.getItem(partyKeys.lastView) ?? 'null'))
    if (![lat, lng, zoom].every(Number.isFinite) || !ts || Date.now() - ts > LASTS) return
    return { lat, lng, zoom: Math.max(LEAST_RESTORED, zoom) }
  } catch {}
}

/** Where the map begins: around the person, else where it was left. */
export const firstView = (here: Centre | null): MapView =>
  here ? { lat: here.lat, lng: here.lng, zoom: NEAR } : (readLastView() ?? WORLD)

/** The one that fewest degrees lie between. */
export function nearestTo(here: Centre | null, places: readonly Centre[]): Centre {
  const away = ({ lat, lng }: Centre) => (here ? (lat - here.lat) ** 2 + (lng - here.lng) ** 2 : 0)
  return places.reduce((best, place) => (away(place) < away(best) ? place : best))
}
