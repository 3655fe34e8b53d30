/*
 * Turns a typed range end into a number that the explorer filters can hold, and their age and
 * distance ranges into a line of words. Typed text passes two limits in turn: the fixed bounds of
 * its kind, then the opposite end as it stands in the filters. The filters themselves aren't
 * changed here; the caller gets the result back.
 */
import { AGES, type ExplorerFilters, MILES } from './filters.ts'

export type RangeEnd = 'ageMin' | 'ageMax' | 'minDistance' | 'maxDistance'

/** What a typed range end becomes: within bounds and never past the other end. Unreadable text keeps the value. */
export function typedRangeEnd(filters: ExplorerFilters, end: RangeEnd, text: string): number {
  const { lowest, highest } = end.startsWith('age') ? AGES : MILES
  const typed = Number.parseInt(text, 10)
  // The current value has to replace NaN before the clamping, since `Math.max` and `Math.min`
  // would pass NaN on.
  const value = Math.min(highest, Math.max(lowest, Number.isNaN(typed) ? filters[end] : typed))
  switch (end) {
    case 'ageMin':
      // With `ageMax` at 30, a typed 45 becomes 30: the typed end gives way and the other stays.
      return Math.min(value, filters.ageMax)
    case 'ageMax':
      return Math.max(value, filters.ageMin)
    case 'minDistance':
      return Math.min(value, filters.maxDistance)
    case 'maxDistance':
      return Math.max(value, filters.minDistance)
  }
}

export function ageSummary({ ageMin: min, ageMax: max }: ExplorerFilters): string {
  if (min === max) return `Exactly ${min} years old`
  if (min === AGES.lowest) return max === AGES.highest ? 'Any age' : `Up to ${max} years old`
  return `${min}–${max} years old`
}

export function distanceSummary({ minDistance: min, maxDistance: max }: ExplorerFilters): string {
  const open = max >= MILES.highest
  if (min === 0 && open) return 'Any distance'
  // Asked before the open end, so two ends at the highest distance read "Exactly", without a plus.
  if (min === max) return `Exactly ${min} miles away`
  if (min === 0) return `Within ${max} miles`
  return open ? `${min}+ miles away` : `${min} – ${max} miles away`
}
