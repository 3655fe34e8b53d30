/*
 * Checks how filters are read from storage, counted, turned into a search and used to sort, with
 * plain values and no stubs.
 */
import { expect, test } from 'vitest'
import type { Party } from '#core/records/parties.ts'
import { countFilters, newPartyFilters, readPartyFilters, searchOf, sortParties } from './filters.ts'

test('stored filters come back as they were, without what makes no sense', () => {
  // Radius, vibe tags and `everywhere` differ from the usual values, which makes three; the 65 is
  // read as 100, the usual end, and doesn't count.
  const stored = { ...newPartyFilters(), radius: 12, age_max: 65, vibe_tags: ['Rooftop'], everywhere: true }
  const read = readPartyFilters(stored)
  expect(read).toEqual({ ...stored, age_max: 100 })
  expect(countFilters(read)).toBe(3)
  // Each value is of the wrong kind, `[7]` because its item is no string, so the usual ones stay
  // and nothing counts as set.
  expect(
    countFilters(readPartyFilters({ radius: 'far', vibe_tags: 'Beach', music_genres: [7], age_min: null })),
  ).toBe(0)
  expect(readPartyFilters('nonsense')).toEqual(newPartyFilters())
})

test('a search leaves nothing out but the place', () => {
  expect(searchOf(newPartyFilters(), null)).toEqual({
    radius_miles: 50,
    party_type: null,
    vibe_tags: null,
    music_genres: null,
    age_requirement_min: null,
    age_requirement_max: null,
  })
  const filters = {
    ...newPartyFilters(),
    party_type: 'karaoke',
    age_min: 40,
    age_max: 41,
    music_genres: ['Jazz'],
  }
  expect(searchOf(filters, { lat: 1, lng: 2 })).toMatchObject({
    party_type: 'karaoke',
    music_genres: ['Jazz'],
    age_requirement_min: 40,
    age_requirement_max: 41,
    latitude: 1,
    longitude: 2,
  })
})

test('nearest or earliest first, the unknown last', () => {
  // Party 3 is at distance 0, which must count as known and nearest. Party 1 has no distance and
  // party 2 no date, so each goes last in that order.
  const parties = [
    { party_id: 1, distance_miles: null, party_date: '2025-03-09T20:00:00' },
    { party_id: 2, distance: 4, party_date: null },
    { party_id: 3, distance_miles: 0, party_date: '2025-03-08T20:00:00' },
  ] as Party[]
  const sorted = (by: 'recommended' | 'distance' | 'date') =>
    sortParties(parties, by).map(party => party.party_id)
  expect([sorted('recommended'), sorted('distance'), sorted('date')]).toEqual([
    [1, 2, 3],
    [3, 2, 1],
    [3, 1, 2],
  ])
})
