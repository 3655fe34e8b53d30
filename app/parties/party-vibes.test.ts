/*
 * Checks how a party's loose fields become a vibe, a style and labels. Each row of the table runs
 * through resolving, filtering and styling together, so the three can't drift apart.
 */
import { expect, test } from 'vitest'
import {
  matchesVibeFilter,
  PARTY_VIBES,
  type PartyLike,
  partyDateLabel,
  partyDistanceLabel,
  partyIdOf,
  partyVibeStyle,
  resolvePartyVibe,
} from './party-vibes.ts'

test.each<[PartyLike, string | null]>([
  [null, null],
  [{ vibe_tags: [], music_genres: ['', '  '] }, null],
  [{ party_type: 'club_event' }, 'lounge'],
  [{ party_type: 'outdoor_meetup' }, 'beach'],
  [{ vibe_tags: [' Art-Show '] }, 'gallery'],
  [{ vibe: 'AFTER__PARTY' }, 'rave'],
  // The table's order decides, not the party's own.
  [{ vibe_tags: ['Karaoke', 'Rooftop'] }, 'rooftop'],
  [{ vibe_tags: ['Rave'], party_type: 'house_party' }, 'house'],
  [{ vibe_tags: ['BBQ'] }, 'house'],
  [{ vibe_tags: 'Rooftop' as never, music_genres: ['Techno'] }, 'underground'],
])('%j is %s', (party, vibe) => {
  expect(resolvePartyVibe(party)).toBe(vibe)
  // A party without a vibe is tried with 'all', as no vibe's filter would match it.
  expect(matchesVibeFilter(party, vibe ?? 'all')).toBe(true)
  expect(partyVibeStyle(party)).toBe(PARTY_VIBES[(vibe ?? 'house') as 'house'])
})

test('a text is a key or nothing', () => {
  expect(partyVibeStyle('rave').label).toBe('Rave')
  // 'toString' is here because a plain lookup on the object would find the inherited function.
  for (const none of ['club', 'all', 'toString', '']) expect(partyVibeStyle(none)).toBe(PARTY_VIBES.house)
  expect(matchesVibeFilter({}, 'house')).toBe(false)
})

test('labels', () => {
  // The time has no zone, so it is read as local time and the label is the same on every machine.
  expect(['2025-03-08T21:30:00', '', null, 'soon', 0].map(partyDateLabel)).toEqual([
    'Sat 9:30 PM',
    'Soon',
    'Soon',
    'Soon',
    'Soon',
  ])
  const parties = [{ distance_miles: 3.14 }, { distance: 12.6 }, { distance_miles: 0, distance: 5 }, {}]
  // A distance of 0 still counts and hides the 5 beside it. Below 10 one decimal is kept, from
  // there on none: 12.6 becomes 13.
  expect(parties.map(partyDistanceLabel)).toEqual(['3.1 miles', '13 miles', '0.0 miles', ''])
  expect(
    [
      { party_id: 0, id: 7 },
      { party_id: 3, id: 7 },
    ].map(partyIdOf),
  ).toEqual([7, 3])
})
