/*
 * Extends the common filters with statuses, then derives two things from them: how many are in
 * force, and the query string of a search. The position is no filter and goes into the query only.
 */
import {
  advancedCount,
  type FindMeFilters as CommonFilters,
  isNarrowed,
  newFindMeFilters,
  ranges,
} from '#core/find-me/filters.ts'
import type { GeoPosition } from '../location/position.ts'

export interface FindMeFilters extends CommonFilters {
  /** Only people who are open to one of these. */
  statuses: string[]
}
export const newFilters = (): FindMeFilters => ({ ...newFindMeFilters(), statuses: [] })

/** How many filters hide somebody: 0 to 8. */
export const activeCount = (filters: FindMeFilters): number =>
  advancedCount(filters) +
  [
    filters.gender,
    isNarrowed(filters, 'age'),
    isNarrowed(filters, 'distance'),
    filters.statuses.length,
  ].filter(Boolean).length

/** What a search sends. A filter that hides nobody is left out. */
export function searchQuery(filters: FindMeFilters, position: GeoPosition | null): URLSearchParams {
  const query = new URLSearchParams({
    distance_max: String(filters.distanceMax),
    sort: filters.sort,
    age_min: String(filters.ageMin),
    age_max: String(filters.ageMax),
  })
  const put = (name: string, value: unknown) => query.set(name, String(value))
  if (filters.distanceMin > ranges.distance.lowest) put('distance_min', filters.distanceMin)
  if (filters.gender) put('gender', filters.gender)
  // Both ends go out even if just one was moved: a height maximum of 75 also sends height_min=58.
  for (const range of ['height', 'weight'] as const) {
    if (!isNarrowed(filters, range)) continue
    put(`${range}_min`, filters[`${range}Min`])
    put(`${range}_max`, filters[`${range}Max`])
  }
  // String() joins a list with commas, so Tan and Fair travel as one parameter,
  // skin_tones=Tan%2CFair.
  if (filters.skinTones.length) put('skin_tones', filters.skinTones)
  if (filters.languages.length) put('languages', filters.languages)
  if (filters.statuses.length) put('statuses', filters.statuses)
  // The object is tested, not its numbers, so a latitude or longitude of 0 is still sent.
  if (position) {
    put('lat', position.lat)
    put('lng', position.lng)
  }
  return query
}
