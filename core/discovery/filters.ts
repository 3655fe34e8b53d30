/*
 * Holds the full set of search filters, with their choices, bounds and neutral start, and turns
 * them into a backend request. filterChoices fixes which lists exist, and the types and the name
 * table follow from it. newFilters defines the state that hides nobody; searchRequest and
 * activeFilterCount measure against the same bounds, so these must change together. withStored is
 * the way in for records of uncertain shape and returns new filters without touching those given.
 */
import type { ActivityStatus, DiscoverySearchRequest } from '../records/discovery.ts'

/** What each list of the filters offers, in the order shown. */
export const filterChoices = {
  genders: ['Male', 'Female', 'Non-binary', 'Other'],
  relationshipGoals: ['Serious', 'Casual', 'Marriage', 'Friendship', 'Networking'],
  bodyTypes: ['Slim', 'Petite', 'Athletic', 'Muscular', 'Average', 'Curvy', 'Plus Size'],
  smokings: ['Never', 'Occasionally', 'Regularly'],
  drinkings: ['Never', 'Socially', 'Occasionally', 'Regularly'],
  religions: ['Christian', 'Muslim', 'Jewish', 'Buddhist', 'Hindu', 'Non-religious', 'Other'],
  ethnicities: [
    'White/Caucasian',
    'Black/African',
    'Asian',
    'Hispanic/Latino',
    'Middle Eastern',
    'South Asian',
    'Mixed',
    'Other',
  ],
  languages: [
    'English',
    'Spanish',
    'French',
    'Portuguese',
    'Arabic',
    'Chinese',
    'Hindi',
    'Vietnamese',
    'Korean',
    'Japanese',
    'Russian',
    'German',
    'Italian',
    'Other',
  ],
  educationLevels: ['High School', "Bachelor's", "Master's", 'PhD', 'Trade/Vocational', 'Other'],
  hasKids: ['Yes', 'No'],
} as const

/**
 * A list added to filterChoices becomes a required field of ExplorerFilters and a required key of
 * requestNames, so the compiler points to the places that need it.
 */
export type FilterList = keyof typeof filterChoices

export interface ExplorerFilters extends Record<FilterList, string[]> {
  ageMin: number
  ageMax: number
  /** Miles; 200 stands for any distance. */
  maxDistance: number
  /**
   * Must not exceed maxDistance; withStored lowers it when it does.
   */
  minDistance: number
  minReputation: number
  activityStatus: 'any' | ActivityStatus
  /** Null: no preference. */
  wantsKids: boolean | null
  livenessVerifiedOnly: boolean
}

export const AGES = { lowest: 18, highest: 80 } as const
/**
 * The upper end means no limit and is never sent by searchRequest, so a distance of exactly 200
 * miles can't be asked for as a restriction.
 */
export const MILES = { lowest: 0, highest: 200 } as const

/** Filters that hide nobody. Stored filters have their fields in this order. */
export const newFilters = (): ExplorerFilters => ({
  ageMin: AGES.lowest,
  ageMax: AGES.highest,
  maxDistance: MILES.highest,
  minDistance: MILES.lowest,
  genders: [],
  minReputation: 0,
  relationshipGoals: [],
  activityStatus: 'any',
  bodyTypes: [],
  smokings: [],
  drinkings: [],
  religions: [],
  ethnicities: [],
  languages: [],
  educationLevels: [],
  hasKids: [],
  wantsKids: null,
  livenessVerifiedOnly: false,
})

/**
 * Pairs each list with its field in the request. The satisfies clause rejects a missing list as
 * well as a name that the request doesn't have.
 */
const requestNames = {
  genders: 'genders',
  relationshipGoals: 'relationship_goals',
  bodyTypes: 'body_types',
  smokings: 'smokings',
  drinkings: 'drinkings',
  religions: 'religions',
  ethnicities: 'ethnicities',
  languages: 'languages',
  educationLevels: 'education_levels',
  hasKids: 'has_kids',
} as const satisfies Record<FilterList, keyof DiscoverySearchRequest>
/**
 * Object.keys is typed as plain strings; the cast holds because the table has exactly the keys of
 * FilterList.
 */
const lists = Object.keys(requestNames) as FilterList[]

export interface Coordinates {
  latitude: number
  longitude: number
}

/**
 * Leaves out what doesn't restrict, apart from the ages. The result shares no arrays with the
 * filters, so either may be changed afterwards.
 */
export function searchRequest(filters: ExplorerFilters, at?: Coordinates | null): DiscoverySearchRequest {
  const request: DiscoverySearchRequest = { min_age: filters.ageMin, max_age: filters.ageMax }
  // A maximum of 0 is below 200 and is therefore sent as a real limit.
  if (filters.maxDistance < MILES.highest) request.max_distance = filters.maxDistance
  if (filters.minDistance > 0) request.min_distance = filters.minDistance
  if (filters.minReputation > 0) request.min_reputation = filters.minReputation
  if (filters.activityStatus !== 'any') request.activity_status = filters.activityStatus
  for (const list of lists) if (filters[list].length) request[requestNames[list]] = [...filters[list]]
  // False is a preference of its own, so the comparison is with null and not a truth test.
  if (filters.wantsKids !== null) request.wants_kids = filters.wantsKids
  if (filters.livenessVerifiedOnly) request.liveness_verified_only = true
  // Just these two fields are copied, so anything else that the position object carries stays out
  // of the request.
  if (at) Object.assign(request, { latitude: at.latitude, longitude: at.longitude })
  return request
}

/** How many filters hide somebody; each range counts once. */
export const activeFilterCount = (filters: ExplorerFilters): number =>
  [
    filters.ageMin !== AGES.lowest || filters.ageMax !== AGES.highest,
    filters.minDistance !== MILES.lowest || filters.maxDistance !== MILES.highest,
    filters.minReputation > 0,
    filters.activityStatus !== 'any',
    filters.wantsKids !== null,
    filters.livenessVerifiedOnly,
    ...lists.map(list => filters[list].length > 0),
  ].filter(Boolean).length

/**
 * The upper bound is applied last and wins if the bounds cross. Callers avoid that by passing an
 * end that has already been brought into bounds.
 */
const within = (value: number, lowest: number, highest: number) => Math.min(highest, Math.max(lowest, value))

/** The number that a stored value stands for, or NaN. */
const numeric = (value: unknown) =>
  typeof value === 'number' || (typeof value === 'string' && value.trim()) ? Number(value) : Number.NaN

/**
 * Replaces NaN but keeps 0, which "||" would not. A distance of 0 miles is a valid choice.
 */
const orElse = (value: number, fallback: number) => (Number.isNaN(value) ? fallback : value)

/**
 * The filters with every field that a stored record holds, brought into bounds. What else the record holds is
 * ignored: it may come from an older version, another screen or the backend.
 */
export function withStored(filters: ExplorerFilters, stored: Record<string, unknown>): ExplorerFilters {
  // Asks whether the field is present, not whether it has a value. A stored null therefore counts
  // as held and leads to the starting value, while an absent field keeps the one from the given
  // filters.
  const has = (name: keyof ExplorerFilters) => Object.hasOwn(stored, name)
  const take = (name: keyof ExplorerFilters): unknown => (has(name) ? stored[name] : filters[name])

  // Here "||" is enough, as 0 is no valid age: both 0 and NaN become 18.
  const ageMin = within(numeric(take('ageMin')) || AGES.lowest, AGES.lowest, AGES.highest)
  // Settled before the object is built because it caps minDistance below, just as ageMin is the
  // floor for ageMax. A stored 150 to 100 miles becomes 100 to 100, and ages 30 to 20 become 30 to
  // 30.
  const maxDistance = within(orElse(numeric(take('maxDistance')), MILES.highest), MILES.lowest, MILES.highest)
  const activity = take('activityStatus')
  const wantsKids = take('wantsKids')
  // Spreading the starting filters first fixes the order of the fields and gives the lists a value
  // until the loop below fills them.
  const next: ExplorerFilters = {
    ...newFilters(),
    ageMin,
    ageMax: within(numeric(take('ageMax')) || AGES.highest, ageMin, AGES.highest),
    maxDistance,
    minDistance: within(orElse(numeric(take('minDistance')), MILES.lowest), MILES.lowest, maxDistance),
    minReputation: orElse(numeric(take('minReputation')), 0),
    activityStatus: activity && typeof activity === 'string' ? (activity as ActivityStatus) : 'any',
    wantsKids: typeof wantsKids === 'boolean' ? wantsKids : null,
    livenessVerifiedOnly: take('livenessVerifiedOnly') === true,
  }
  // Filtering makes a new array even when nothing is dropped, so the result doesn't share lists
  // with the given filters or the record. The texts are not compared with filterChoices: an
  // unknown choice stays.
  for (const list of lists) {
    const values = take(list)
    next[list] = Array.isArray(values) ? values.filter(value => typeof value === 'string') : []
  }
  return next
}
