export interface GeoPosition {
  /** Degrees. */
  lat: number
  lng: number
  /** Milliseconds since the epoch. */
  timestamp: number
  accuracyMeters?: number
  /** Remembered, not just found. */
  stale?: boolean
}

const toNumber = (value: unknown) => {
  const number = value == null || value === '' ? Number.NaN : Number(value)
  return Number.isFinite(number) ? number : undefined
}

/** Reads a position, also under the names that other versions of the app stored it with. */
export function toPosition(value: unknown): GeoPosition | undefined {
  const given = Object(value)
  const lat = toNumber(given.lat)
  const lng = toNumber(given.lng)
  if (lat === undefined || lng === undefined) return
  const accuracyMeters = toNumber(given.accuracyMeters ?? given.accuracy_meters ?? given.coords?.accuracy)
  return {
    lat,
    lng,
    timestamp: toNumber(given.timestamp ?? given.ts) ?? Date.now(),
    ...(accuracyMeters !== undefined && { accuracyMeters }),
  }
}
