/*
 * Checks the query and the count made from find-me filters, and the helpers that read names,
 * statuses and places from people whose fields differ. Queries are compared as whole strings, so
 * the order of the parameters is tested too.
 */
import { expect, it } from 'vitest'
import { advancedCount, findMeQuery, formatHeight, newFindMeFilters } from './filters.ts'
import { countOf, initialOf, placeOf, plainName } from './people.ts'

it('a search sends the filters that hide somebody, in their order', () => {
  const filters = newFindMeFilters()
  const plain = 'distance_max=500&age_min=18&age_max=99&sort=distance'
  expect(String(findMeQuery({ filters, statuses: [] }))).toBe(plain)
  expect(String(findMeQuery({ filters, statuses: [], tellDistance: true }))).toBe(`distance_min=1&${plain}`)

  Object.assign(filters, { heightMin: 60, weightMax: 200, gender: 'Other', languages: ['French', 'Hindi'] })
  const query = findMeQuery({
    filters,
    statuses: ['Chess', 'A walk'],
    position: { latitude: 0, longitude: 7.5 },
  })
  // Decoding brings the commas back from `%2C` but leaves the `+` that stands for a blank.
  expect(decodeURIComponent(String(query))).toBe(
    'statuses=Chess,A+walk&distance_max=500&age_min=18&age_max=99&height_min=60&weight_max=200&languages=French,Hindi&gender=Other&sort=distance&lat=0&lng=7.5',
  )
  // Height, weight and languages make 3; gender isn't among the counted filters.
  expect([advancedCount(newFindMeFilters()), advancedCount(filters)]).toEqual([0, 3])
})

it('people read well whatever the backend calls things', () => {
  const sky = { profile_secure_id: 'a', nick_name: 'Sky, 28', statuses: ['Chess'] }
  const nobody = { profile_secure_id: 'b', activity_statuses: [{ name: 'Chess', emoji: '♟️' }] }
  expect([sky, nobody].map(plainName)).toEqual(['Sky', 'Anonymous'])
  // The fallback is put in upper case as a whole, not cut to its first letter.
  expect([initialOf('sky', 'U'), initialOf('', 'U'), initialOf(undefined, 'You')]).toEqual(['S', 'U', 'YOU'])
  // Both field names and both forms of a status count, but names must match in full, so 'Che'
  // finds nobody.
  expect([countOf([sky, nobody], 'Chess'), countOf([sky, nobody], 'Che')]).toEqual([2, 0])
  expect([placeOf({ lat: 0, lng: 5 }), placeOf({ lat: 4 }), placeOf({ lat: 4, lng: 5 })]).toEqual([
    null,
    null,
    [4, 5],
  ])
  expect([70, 72, 0, null].map(formatHeight)).toEqual(['5\'10"', '6\'0"', '', ''])
})
