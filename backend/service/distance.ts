interface Place {
  latitude?: number | null
  longitude?: number | null
}

const EARTH_MILES = 3958.8
const radians = (degrees: number) => (degrees * Math.PI) / 180

/** In tenths, as shown to people; null when one of the two places is unknown. */
export function milesBetween(a: Place, b: Place): number | null {
  if (a.latitude == null || a.longitude == null || b.latitude == null || b.longitude == null) return null
  const [north, east] = [radians(b.latitude - a.latitude), radians(b.longitude - a.longitude)]
  const h =
    Math.sin(north / 2) ** 2 +
    Math.cos(radians(a.latitude)) * Math.cos(radians(b.latitude)) * Math.sin(east / 2) ** 2
  return Number((2 * EARTH_MILES * Math.asin(Math.sqrt(h))).toFixed(1))
}
