import { places } from '../../people/words.ts'
import { milesBetween } from '../distance.ts'
import type { Place } from './seen.ts'

/** Farther away, a party is in no part of town that we know. */
const MILES = 4
const known = [...places, ['Lower Manhattan', 40.7128, -74.006] as const]

/** The part of town around a place, which everybody may know. */
export function quarterOf(place: Place): string | null {
  const near = known
    .map(([name, latitude, longitude]) => ({ name, miles: milesBetween(place, { latitude, longitude }) }))
    .filter(({ miles }) => miles !== null && miles <= MILES)
    .sort((a, b) => a.miles! - b.miles!)
  return near[0]?.name ?? null
}
