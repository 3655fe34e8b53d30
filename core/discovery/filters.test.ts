/*
 * Checks the filters from several sides: the request they become, how they are counted, restored
 * from storage, changed by a saved search, and put into words. Storage is a map behind a stubbed
 * localStorage, so tests can plant raw text or make writes fail. Restoring and saved searches both
 * take live filters and return the result, so most cases compare that result with filters built by
 * filtersWith.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { activeFilterCount, type ExplorerFilters, newFilters, searchRequest, withStored } from './filters.ts'
import { restoreFilters, storeFilters } from './own-filters.ts'
import { ageSummary, distanceSummary, typedRangeEnd } from './ranges.ts'
import { readSavedSearches, withSavedSearch } from './saved-searches.ts'

/**
 * Expected values are given as differences from the filters that hide nobody, so a new field with
 * a neutral start needs no change in the tables.
 */
const filtersWith = (some: Partial<ExplorerFilters>) => ({ ...newFilters(), ...some })

const kept = new Map<string, string>()
// The stub is put in place anew for each test, since some tests replace setItem or the whole
// storage. getItem gives null for a missing key, as the browser does, and the code under test
// relies on that.
beforeEach(() => {
  kept.clear()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => kept.set(key, value),
    removeItem: (key: string) => kept.delete(key),
  })
})

test('a request carries only what restricts', () => {
  // The ages are sent even when untouched; everything else is left out until it restricts.
  expect(searchRequest(newFilters())).toEqual({ min_age: 18, max_age: 80 })
  const filters = filtersWith({
    ageMin: 25,
    maxDistance: 0,
    minDistance: 5,
    genders: ['Non-binary'],
    minReputation: 40,
    activityStatus: 'this_week',
    educationLevels: ["Bachelor's"],
    hasKids: ['No'],
    wantsKids: false,
    livenessVerifiedOnly: true,
  })
  // A maximum distance of 0, a false wantsKids and latitude 0 are real values and must get
  // through: a plain truth test in searchRequest would drop them.
  expect(searchRequest(filters, { latitude: 0, longitude: -74 })).toEqual({
    min_age: 25,
    max_age: 80,
    max_distance: 0,
    min_distance: 5,
    genders: ['Non-binary'],
    min_reputation: 40,
    activity_status: 'this_week',
    education_levels: ["Bachelor's"],
    has_kids: ['No'],
    wants_kids: false,
    liveness_verified_only: true,
    latitude: 0,
    longitude: -74,
  })
})

test('each kind of filter counts once', () => {
  expect(activeFilterCount(newFilters())).toBe(0)
  expect(activeFilterCount(filtersWith({ genders: ['Male', 'Other'], bodyTypes: ['Slim'] }))).toBe(2)
  // Both ends of the age range count as one, the distance as the second, and a false wantsKids as
  // the third, because null is what means no preference.
  expect(activeFilterCount(filtersWith({ ageMin: 20, ageMax: 30, minDistance: 5, wantsKids: false }))).toBe(3)
})

// When the ends cross, ages keep the lower end (30 to 20 becomes 30 to 30) and distances keep the
// upper end (150 to 100 becomes 100 to 100). Numeric text is read as a number, while text like
// 'true' is not taken for a boolean. Names that are no filter are ignored.
test.each<[Record<string, unknown>, Partial<ExplorerFilters>]>([
  [
    { ageMin: 10, ageMax: 90 },
    { ageMin: 18, ageMax: 80 },
  ],
  [
    { ageMin: 30, ageMax: 20 },
    { ageMin: 30, ageMax: 30 },
  ],
  [
    { ageMin: 'x', ageMax: '40' },
    { ageMin: 18, ageMax: 40 },
  ],
  [{ maxDistance: 'abc' }, { maxDistance: 200 }],
  [
    { maxDistance: null, minDistance: null },
    { maxDistance: 200, minDistance: 0 },
  ],
  [{ maxDistance: 0 }, { maxDistance: 0 }],
  [
    { minDistance: 150, maxDistance: 100 },
    { minDistance: 100, maxDistance: 100 },
  ],
  [{ genders: 'Male', religions: null, languages: ['Hindi'] }, { languages: ['Hindi'] }],
  [{ wantsKids: 'yes', livenessVerifiedOnly: 'true' }, {}],
  [
    { wantsKids: false, livenessVerifiedOnly: true },
    { wantsKids: false, livenessVerifiedOnly: true },
  ],
  [{ activityStatus: null, minReputation: null, body_types: ['Slim'], toString: 1 }, {}],
])('stored %o is brought into bounds', (stored, expected) => {
  expect(withStored(newFilters(), stored)).toEqual(filtersWith(expected))
})

test('filters come back to their owner only', () => {
  const filters = filtersWith({ religions: ['Jewish'], ageMax: 44 })
  storeFilters(filters, 'ana')
  expect(restoreFilters(newFilters(), 'ana')).toEqual(filters)
  // The stored owner is somebody else, so the filters passed in come back unchanged.
  expect(restoreFilters(newFilters(), 'ben')).toEqual(newFilters())
  // An entry under this older key doesn't get round the owner check: ana still stands as the
  // owner.
  kept.set('discovery_filters', '{"ageMin":30}')
  expect(restoreFilters(newFilters(), 'ben')).toEqual(newFilters())
  // Without an owner on record, the stored filters go to whoever asks.
  kept.delete('explorer_filters_owner')
  expect(restoreFilters(newFilters(), 'ben')).toEqual(filters)
  // The older key is read when the current one is absent, which is why the age is now 30.
  kept.delete('explorer_filters')
  expect(restoreFilters(newFilters(), 'ben').ageMin).toBe(30)
})

test('a write that fails midway leaves nobody with the filters of another', () => {
  storeFilters(filtersWith({ religions: ['Jewish'] }), 'ana')
  const { setItem } = localStorage
  localStorage.setItem = (key, value) => {
    // The limit lets the short owner name through and stops the long filter text, so the failure
    // falls between the two writes. Had the old filters not been removed first, ana's would now
    // stand under ben's name.
    if (value.length > 20) throw new Error('full')
    setItem(key, value)
  }
  storeFilters(filtersWith({ religions: ['Hindu'] }), 'ben')
  expect(restoreFilters(newFilters(), 'ben')).toEqual(newFilters())
})

test('unreadable or missing storage keeps the filters', () => {
  const live = filtersWith({ ageMin: 33 })
  // The first is broken JSON; the others parse, but to something that is no record of fields.
  for (const text of ['{', 'null', '[]', '7']) {
    kept.set('explorer_filters', text)
    expect(restoreFilters(live, 'ana')).toEqual(live)
  }
  // Any access to storage now throws, and both functions must swallow that.
  vi.stubGlobal('localStorage', undefined)
  storeFilters(live, 'ana')
  expect(restoreFilters(live, 'ana')).toEqual(live)
})

test('saved searches are read in each of their forms', () => {
  const list = [
    { id: 1, search_name: 'A', search_criteria: { genders: ['Male'] } },
    { id: 2, search_name: 'B', search_criteria: '{"genders":["Male"]}' },
    { id: 3, search_name: 'C', search_criteria: '{' },
    null,
  ]
  // Four entries give three results: null is dropped, while an entry with unreadable criteria
  // stays in the list with empty ones.
  const criteria = [{ genders: ['Male'] }, { genders: ['Male'] }, {}]
  expect(readSavedSearches(list).map(search => search.search_criteria)).toEqual(criteria)
  // The list may come bare or under "searches"; an answer without a list counts as no searches.
  expect(readSavedSearches({ searches: list })).toEqual(readSavedSearches(list))
  expect(readSavedSearches({ detail: 'no' })).toEqual([])
})

test('a saved search changes what it names and nothing else', () => {
  const live = filtersWith({ ageMin: 30, smokings: ['Never'] })
  const fromSearchScreen = { genders: ['Female'], age_min: 25, age_max: 35 }
  // age_min and age_max are not among the names understood here, so the live minimum of 30 stays,
  // as does smokings.
  expect(withSavedSearch(live, fromSearchScreen)).toEqual({ ...live, genders: ['Female'] })
  expect(withSavedSearch(live, '{"distanceMin":5,"distanceMax":50}')).toEqual({
    ...live,
    minDistance: 5,
    maxDistance: 50,
  })
  // When both names for the same limit are present, the filter's own name wins over distanceMin.
  expect(withSavedSearch(live, { distanceMin: 5, minDistance: 10 }).minDistance).toBe(10)
  // A field that is named but null clears the list; a field that is absent would have kept it.
  expect(withSavedSearch(live, { smokings: null }).smokings).toEqual([])
})

// A typed end is held by the outer bounds and also by the opposite end: a minimum age of 70 stops
// at the maximum of 60, and a maximum distance of 5 at the minimum of 10. Empty text keeps the
// present value.
test.each([
  ['ageMax', '95', 80],
  ['ageMin', '15', 18],
  ['ageMin', '', 25],
  ['ageMin', '70', 60],
  ['ageMax', '20', 25],
  ['minDistance', '50', 30],
  ['maxDistance', '5', 10],
] as const)('%s typed as "%s" becomes %i', (end, text, value) => {
  const filters = filtersWith({ ageMin: 25, ageMax: 60, minDistance: 10, maxDistance: 30 })
  expect(typedRangeEnd(filters, end, text)).toBe(value)
})

// A full upper end is still named when the lower one restricts, as in "30–80"; the distances below
// turn theirs into "20+" instead, since 200 miles stands for no limit.
test.each([
  [25, 25, 'Exactly 25 years old'],
  [18, 80, 'Any age'],
  [18, 40, 'Up to 40 years old'],
  [30, 80, '30–80 years old'],
])('ages %i to %i: %s', (ageMin, ageMax, text) => {
  expect(ageSummary(filtersWith({ ageMin, ageMax }))).toBe(text)
})

test.each([
  [0, 200, 'Any distance'],
  [20, 20, 'Exactly 20 miles away'],
  [0, 50, 'Within 50 miles'],
  [20, 200, '20+ miles away'],
  [20, 50, '20 – 50 miles away'],
])('distances %i to %i: %s', (minDistance, maxDistance, text) => {
  expect(distanceSummary(filtersWith({ minDistance, maxDistance }))).toBe(text)
})
