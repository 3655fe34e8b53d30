/*
 * Pins the exact wording of the texts for the nearby tab. Each row names only what differs from a
 * plain empty result, and the expected strings show which condition wins when several could apply.
 */
import { expect, test } from 'vitest'
import { countOf, type NearbyFound, nearbyStats, nothingNearby } from './texts.ts'

/**
 * Starts from nothing found within 50 miles of a known place, with no vibe chosen.
 */
const found = (more: Partial<NearbyFound>): NearbyFound => ({
  shown: 0,
  all: 0,
  vibe: 'all',
  filters: { everywhere: false, radius: 50 },
  isLocated: true,
  ...more,
})
/**
 * Keeps a radius, to show that it goes unmentioned once the search is everywhere.
 */
const everywhere = { everywhere: true, radius: 50 }

test.each<[Partial<NearbyFound>, string, string]>([
  [{ all: 3, shown: 3 }, '3 nearby', 'within 50 miles'],
  [{ all: 3, isLocated: false }, '3 nearby', 'all cities'],
  [{ all: 3, filters: everywhere }, '3 nearby', 'all locations'],
  [{ all: 9, shown: 2, vibe: 'gallery' }, '2 galleries', 'filtered from 9'],
  [{ all: 9, shown: 1, vibe: 'beach' }, '1 beach', 'filtered from 9'],
])('%j: %s, %s', (more, label, sub) => expect(nearbyStats(found(more))).toEqual({ label, sub }))

test('plurals', () => {
  expect(['beach', 'house', 'gallery', 'rave'].map(word => countOf(2, word))).toEqual([
    '2 beaches',
    '2 houses',
    '2 galleries',
    '2 raves',
  ])
})

// The optional fourth value is the wider radius on offer: 50 gives 75, and 230 gives 250 rather
// than 255. Rows without it compare title and text alone.
test.each<[Partial<NearbyFound>, string, string, number?]>([
  [{ all: 1, vibe: 'rave' }, 'No rave parties match', '1 party is available in other vibes.'],
  [{}, 'No parties nearby', 'Nothing within 50 miles. Try expanding your radius.', 75],
  [
    { filters: { everywhere: false, radius: 230 } },
    'No parties nearby',
    'Nothing within 230 miles. Try expanding your radius.',
    250,
  ],
  [
    { filters: { everywhere: false, radius: 250 } },
    'No parties nearby',
    'Nothing within 250 miles. Try expanding your radius.',
  ],
  [{ isLocated: false }, 'No upcoming parties', 'No parties scheduled yet. Be the first to host one.'],
  [
    { filters: everywhere },
    'No upcoming parties',
    'No parties scheduled anywhere yet. Be the first to host one.',
  ],
])('nothing with %j', (more, title, text, wider) =>
  expect(nothingNearby(found(more))).toMatchObject({ title, text, ...(wider && { wider }) }),
)
