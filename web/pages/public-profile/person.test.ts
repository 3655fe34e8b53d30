/*
 * Checks the pure functions behind the public profile, mostly with odd input.
 */
import { expect, test } from 'vitest'
import { extraPhotos, formatHeight, humanize, initialsOf, secureIdIn, tierOf } from './person.ts'

test('the page belongs to the last id in its address', () => {
  // One digit short is no id, and neither is a bare `/profile/`.
  const id = 'ABCDEF0123456789abcdef0123456789'
  expect(
    [`/profile/${id}`, `/profile/view/${id}/`, `/profile/${id.slice(1)}`, '/profile/'].map(secureIdIn),
  ).toEqual([id.toLowerCase(), id.toLowerCase(), undefined, undefined])
})

test('what the page says of somebody', () => {
  expect(['ab cd ef', 'ana', '   ', '', '🌸x'].map(initialsOf)).toEqual(['AE', 'A', '?', '?', '🌸'])
  expect(['long_term', 'plus-size', "it's  fine", 'école d’art', ''].map(humanize)).toEqual([
    'Long Term',
    'Plus Size',
    "It'S  Fine",
    'École D’Art',
    '',
  ])
  // 183 cm is 72.05 inches and 182 cm is 71.65; both round to 72, six feet.
  expect([183, 182, 0, null].map(formatHeight)).toEqual(['183 cm (6\'0")', '182 cm (6\'0")', '', ''])
  expect([undefined, 'odd', 'at_risk'].map(trust_tier => tierOf({ trust_tier } as never).label)).toEqual([
    'New',
    'New',
    'At Risk',
  ])
  // `/1` is the large photo and the last has no address, so only `/2` remains.
  const photos = ['/1', '/2', ''].map(photo_url => ({ photo_url, is_primary: false }))
  expect(extraPhotos({ photos, primary_photo_url: '/1' })).toEqual([photos[1]])
})
