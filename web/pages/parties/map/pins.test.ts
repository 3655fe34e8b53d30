/*
 * Covers the text of a party's popup and the steps in which cluster circles grow. The tests call
 * the pins' `popup` and `face` functions themselves and read the elements these return, so no map
 * is needed.
 */
import { expect, test } from 'vitest'
import { party } from '../test-page.ts'
import { clusterOf, pinsOf } from './pins.ts'

test('a popup says what is known, as text', () => {
  // Longitude 0 is a real place: a truthiness check in `placeOf` would drop both pins.
  const at = { latitude: 40.7, longitude: 0 }
  const [bare, full, ...others] = pinsOf([
    party(1, { ...at, party_title: '<img src=x>' }),
    party(2, {
      ...at,
      party_type: 'other',
      distance_miles: 1.2,
      age_requirement_min: 21,
      age_requirement_max: 45,
      current_guests_count: 3,
      max_guests: 9,
      host_nickname: 'Ben',
      host_is_verified: true,
    }),
    party(3, { latitude: null, longitude: 4 }),
  ])
  // The third party has no latitude, so it yields no pin at all.
  expect(others).toEqual([])
  const linesOf = (pin = bare!) => [...pin.popup!().children].map(({ textContent }) => textContent)
  expect(linesOf()).toEqual([
    '<img src=x>',
    'Party',
    'Distance unknown',
    'TBD',
    'Age: any',
    'Guests: 0/?',
    'Host: ',
    'View Details',
  ])
  expect(linesOf(full).slice(2)).toEqual([
    '1.2 mi away',
    'TBD',
    'Age: 21-45',
    'Guests: 3/9',
    'Host: Ben ✓',
    'View Details',
  ])
})

test('circles grow with their number', () => {
  // Counts on both sides of each limit: 5 is still small, 6 already medium.
  const looks = [5, 6, 10, 11].map(count => {
    const { size, face } = clusterOf(count)
    return `${size} ${face().className.split('-').at(-1)}`
  })
  expect(looks).toEqual(['40 small', '50 medium', '50 medium', '60 large'])
})
