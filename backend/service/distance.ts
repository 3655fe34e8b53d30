import { picker } from '../portraits/looks.ts'
import type { Person } from '../world.ts'

export interface Place {
  latitude: number
  longitude: number
}
type MaybePlace = { [Name in keyof Place]?: number | null }

/** Degrees, well over half a mile: as much as others learn of where somebody is. */
const SQUARE = 0.012
/** The same for those who don't show it: a search within some miles still finds them. */
const WIDE_SQUARE = 0.12

const EARTH_MILES = 3958.8
const radians = (degrees: number) => (degrees * Math.PI) / 180

/** In tenths, as shown to people; null when one of the two places is unknown. */
export function milesBetween(a: MaybePlace, b: MaybePlace): number | null {
  if (a.latitude == null || a.longitude == null || b.latitude == null || b.longitude == null) return null
  const [north, east] = [radians(b.latitude - a.latitude), radians(b.longitude - a.longitude)]
  const h =
    Math.sin(north / 2) ** 2 +
    Math.cos(radians(a.latitude)) * Math.cos(radians(b.latitude)) * Math.sin(east / 2) ** 2
  return Number((2 * EARTH_MILES * Math.asin(Math.sqrt(h))).toFixed(1))
}

/**
 * Somewhere in the square where they are, always the same place of it: whoever asks again, or measures the distance from
 * several sides, learns no more.
 */
export function roughPlaceOf({ user_id, profile, settings }: Person): Place | null {
  if (profile.latitude == null || profile.longitude == null) return null
  const square = settings.show_location ? SQUARE : WIDE_SQUARE
  const pick = picker(user_id)
  const within = (degrees: number) =>
    Number(((Math.floor(degrees / square) + pick.between(0, 1)) * square).toFixed(4))
  return { latitude: within(profile.latitude), longitude: within(profile.longitude) }
}
