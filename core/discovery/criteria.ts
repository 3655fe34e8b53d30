/*
 * Translates between the live filters and the smaller set of criteria that a plain search saves,
 * and puts either into words. toCriteria goes out to the backend's names and fromCriteria comes
 * back, filling what is absent from the starting filters. Fields without a criterion, such as
 * religions or wantsKids, don't survive that round trip. The readers accept unknown input, since
 * saved criteria may lack fields or hold other types.
 */
import type { DiscoverySearchRequest } from '../records/discovery.ts'
import { asRecord } from './as-record.ts'
import { AGES, type ExplorerFilters, MILES, newFilters } from './filters.ts'

/** The filters of a plain search, by the names that the backend has for them: so they are saved. */
export type SearchCriteria = Required<
  Pick<
    DiscoverySearchRequest,
    | 'min_age'
    | 'max_age'
    | 'min_distance'
    | 'max_distance'
    | 'genders'
    | 'ethnicities'
    | 'body_types'
    | 'min_reputation'
  >
>

/** What a plain search offers. */
export const searchChoices = {
  genders: ['Male', 'Female', 'Non-binary', 'Other'],
  ethnicities: ['Asian', 'Black', 'Caucasian', 'Hispanic', 'Middle Eastern', 'Mixed', 'Other'],
  bodyTypes: ['Athletic', 'Average', 'Curvy', 'Slim', 'Muscular', 'Other'],
} as const

/**
 * The lists are copied, so a later change to the live filters can't reach criteria already handed
 * out. Unlike searchRequest, this writes fields that restrict nothing too: an untouched distance
 * is saved as 0 and 200.
 */
export const toCriteria = (filters: ExplorerFilters): SearchCriteria => ({
  min_age: filters.ageMin,
  max_age: filters.ageMax,
  min_distance: filters.minDistance,
  max_distance: filters.maxDistance,
  genders: [...filters.genders],
  ethnicities: [...filters.ethnicities],
  body_types: [...filters.bodyTypes],
  min_reputation: filters.minReputation,
})

/**
 * Numeric text counts as absent here: '30' gives the fallback, while withStored would read it as
 * 30.
 */
const numberOr = (value: unknown, otherwise: number) => (typeof value === 'number' ? value : otherwise)
/**
 * Drops entries that aren't text and turns anything but an array into an empty list, so callers
 * can join or copy the result without a check.
 */
const texts = (value: unknown): string[] =>
  Array.isArray(value) ? value.filter(each => typeof each === 'string') : []

/** The filters that were saved; what the criteria lack is as at the start. */
export function fromCriteria(saved: unknown): ExplorerFilters {
  // Criteria that give no record are read as empty, which yields the starting filters.
  const criteria = asRecord(saved) ?? {}
  return {
    ...newFilters(),
    ageMin: numberOr(criteria.min_age, AGES.lowest),
    ageMax: numberOr(criteria.max_age, AGES.highest),
    minDistance: numberOr(criteria.min_distance, MILES.lowest),
    maxDistance: numberOr(criteria.max_distance, MILES.highest),
    genders: texts(criteria.genders),
    ethnicities: texts(criteria.ethnicities),
    bodyTypes: texts(criteria.body_types),
    minReputation: numberOr(criteria.min_reputation, 0),
  }
}

/** "Female · Age 25-35 · < 50 miles". */
export function describeCriteria(saved: unknown): string {
  const criteria = asRecord(saved) ?? {}
  // These are still unknown values, so the lines below test them for truth or convert them before
  // comparing.
  const { min_age, max_age, min_distance, max_distance, min_reputation } = criteria
  const parts = [texts(criteria.genders).join(', ')]
  if (min_age || max_age) parts.push(`Age ${min_age || AGES.lowest}-${max_age || 99}`)
  // A missing min_distance becomes NaN, which is not above 0, and so falls through to the upper
  // limit alone. With a minimum of 5 and no maximum the text is "5–200 miles ring".
  if (Number(min_distance) > 0) parts.push(`${min_distance}–${max_distance ?? MILES.highest} miles ring`)
  else if (max_distance) parts.push(`< ${max_distance} miles`)
  parts.push(texts(criteria.ethnicities).join(', '), texts(criteria.body_types).join(', '))
  if (min_reputation) parts.push(`Trust ${min_reputation}%+`)
  // Empty lists have joined to empty text; dropping those parts avoids stray separators. When
  // nothing is left, the search is called "All".
  return parts.filter(part => part).join(' · ') || 'All'
}

/** What a search is called until the person has a better name. */
export function defaultSearchName({
  genders,
  ageMin,
  ageMax,
  minDistance,
  maxDistance,
}: ExplorerFilters): string {
  // The ages are named even when they restrict nothing, so the name can't be empty: untouched
  // filters give "18-80".
  const parts = [genders.join(', '), `${ageMin}-${ageMax}`]
  if (minDistance > 0) parts.push(`${minDistance}–${maxDistance} miles ring`)
  else if (maxDistance < MILES.highest) parts.push(`< ${maxDistance} miles`)
  return parts.filter(part => part).join(', ')
}
