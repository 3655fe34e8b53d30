import type { DateLocation } from '../records/dates.ts'

const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value)

/** The way to a date's place on a public map. */
export function directionsTo(place: Partial<DateLocation> | null | undefined): string {
  const { lat, lng, address, name } = place ?? {}
  const goal = isNumber(lat) && isNumber(lng) ? `${lat},${lng}` : encodeURIComponent(address || name || '')
  return `https://www.google.com/maps/dir/?api=1&destination=${goal}`
}
