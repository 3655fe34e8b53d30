/*
 * Checks the party search from the request that the filters make to the part of the sorted list
 * that is shown. The tests that search get their replies from the fetch that openPage stubs; it
 * also puts filters and list back to their first state, so it has to be called before anything
 * else. Parties go from the reply into the results, which leave out past ones, then through the
 * sorting to the first twelve.
 */
import { expect, test, vi } from 'vitest'
import { nearby } from '#core/parties/own-parties.ts'
import { state } from '../state.ts'
import { openPage, party } from '../test-page.ts'
import { resetFilters, toggleFilter } from './filters.ts'
import { sortParties } from './order.ts'
import { searchOf } from './request.ts'
import {
  hasMoreParties,
  loadMoreParties,
  pagedParties,
  search,
  searchNearbyParties,
  searchResults,
} from './search.ts'

const ids = () => searchResults.value.map(({ party_id }) => party_id)
const nowhere = { latitude: null, longitude: null }

test('only what is set is asked for', () => {
  openPage(() => ({}))
  const { searchFilters } = state.partyMap
  // 30 is the radius that the page's state begins with. Coordinates that are null are left out
  // rather than sent as null.
  expect(searchOf(searchFilters, [], nowhere)).toEqual({ radius_miles: 30 })
  // noLimit makes 100 of the radius 30. The blank before "tea" is sent as it stands, since
  // trimming is done by heroSearch. Longitude 0 is a real place and has to be sent, although it is
  // falsy. The days grow to whole ones, from the first second to the last.
  Object.assign(searchFilters, {
    noLimit: true,
    keyword: ' tea',
    partyType: 'karaoke',
    dateFrom: '2025-06-01',
    dateTo: '2025-06-30',
  })
  // Greenwich.
  expect(searchOf(searchFilters, ['Rooftop', 'Jazz', 'Beach'], { latitude: 51.5, longitude: 0 })).toEqual({
    radius_miles: 100,
    latitude: 51.5,
    longitude: 0,
    keyword: ' tea',
    party_type: 'karaoke',
    date_from: '2025-06-01T00:00:00',
    date_to: '2025-06-30T23:59:59',
    vibe_tags: ['Rooftop', 'Beach'],
    music_genres: ['Jazz'],
  })
  // A reset gives radius 50, not the 30 of the first state, and leaves the party type alone.
  resetFilters()
  expect(searchOf(searchFilters, search.selectedFilters, nowhere)).toEqual({
    radius_miles: 50,
    party_type: 'karaoke',
  })
})

test('equal parties keep the order of the backend; those that say nothing have their place', () => {
  const parties = [
    party(1, { distance_miles: 3, party_date: '2025-03-02T20:00:00' }),
    party(2, { party_date: null }),
    party(3, { distance_miles: 1, party_date: '2025-03-01T20:00:00' }),
    party(4, { distance_miles: 3, party_date: '2025-03-01T20:00:00' }),
  ]
  const order = (by: Parameters<typeof sortParties>[1]) =>
    sortParties(parties, by).map(({ party_id }) => party_id)
  // Party 2 has neither distance nor date: it comes first by distance and last by date. Parties 1
  // and 4 are both 3 miles away, and 3 and 4 share a date; each pair stays in the order given.
  expect([order('recommended'), order('distance'), order('date')]).toEqual([
    [1, 2, 3, 4],
    [2, 3, 1, 4],
    [3, 4, 1, 2],
  ])
})

test('the list grows by twelve, and begins anew with each search', async () => {
  // The first of the 31 is past and drops out, which leaves 30. The limit goes 12, 24, 36, so the
  // third step shows 30 and there is no more to load.
  const parties = Array.from({ length: 31 }, (_, n) => party(n + 1, { is_past: n === 0 }))
  openPage(() => ({ parties }))
  await searchNearbyParties()
  const seen = () => [pagedParties.value.length, hasMoreParties.value]
  const steps = [seen()]
  for (let n = 0; n < 2; n++) {
    loadMoreParties()
    steps.push(seen())
  }
  expect(steps).toEqual([
    [12, true],
    [24, true],
    [30, false],
  ])
  // Without the new search the limit would still be 36.
  await searchNearbyParties()
  expect(seen()).toEqual([12, true])
})

test('the results are those of the last search, whichever answer comes last', async () => {
  const answers: ((parties: unknown) => void)[] = []
  // Each request hangs until the test calls its entry in answers, so replies can come in the wrong
  // order.
  const { asked } = openPage(() => new Promise(resolve => answers.push(resolve)))
  toggleFilter('Jazz')
  // Before the first search a pressed chip asks for nothing; while one is running, it starts
  // another.
  expect(asked).toEqual([])
  const first = searchNearbyParties()
  await vi.waitFor(() => expect(answers).toHaveLength(1))
  // A chip pressed meanwhile would otherwise show as chosen over results that don't know of it.
  toggleFilter('Rooftop')
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  expect(asked[1]!.body).toMatchObject({ vibe_tags: ['Rooftop'], music_genres: ['Jazz'] })
  answers[1]!({ parties: [party(2)] })
  await vi.waitFor(() => expect(nearby.isLoading.value).toBe(false))
  answers[0]!({ parties: [party(1)] })
  // The late answer must have been dealt with before the check, or the check could pass too early.
  await first
  expect(ids()).toEqual([2])
})

test('a failed search keeps what was found before', async () => {
  let answer: unknown = { parties: [party(1)] }
  const page = openPage(() => answer)
  await searchNearbyParties()
  // The loop assigns to answer itself, which the stub reads at each request: first a refusal with
  // status 500, then a lost connection.
  for (answer of [500, new TypeError('Failed to fetch')]) await searchNearbyParties()
  expect(page.toasts).toEqual(Array(2).fill('Error searching parties. Please try again.'))
  expect([ids(), !!nearby.error.value]).toEqual([[1], true])
  // This takes away the token that openPage stored, so the search ends at the sign-in check and
  // sends no request.
  localStorage.clear()
  await searchNearbyParties()
  expect(page.toasts.at(-1)).toBe('Please log in to search for parties')
  expect(page.redirectToLogin).toHaveBeenCalledOnce()
})
