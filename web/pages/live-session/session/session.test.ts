/*
 * Checks the session page's helpers with tables of inputs and expected results: reading the
 * address, durations, initials and who is on the stage. Times count back from a fixed `now`, so
 * the real clock has no influence.
 */
import { expect, test } from 'vitest'
import type { LiveSession } from '#core/records/live.ts'
import { lasted } from '../ended/useRecap.ts'
import { readAddress } from './address.ts'
import { formatDuration, initialsOf, stageOf } from './stage.ts'

// Ids keep leading zeros as text and end at 19 digits. `%0A` decodes to a line break, which `$`
// without the `m` flag doesn't skip, and `%2B` to a plus, which no key may hold. `toEqual` takes a
// property that is undefined as missing.
test.each([
  ['?id=0042&k=aB_-9', { id: '0042', key: 'aB_-9' }],
  [`?id=${'1'.repeat(20)}`, {}],
  ['?id=-4', {}],
  ['?id=4%0A', {}],
  ['?id=4&k=a%2Bb', { id: '4' }],
  [`?id=4&k=${'k'.repeat(257)}`, { id: '4' }],
])('the address %s names %o', (query, found) => expect(readAddress(query)).toEqual(found))

// 12,059 seconds are 3h 20m 59s: beside hours, seconds are dropped. Exactly one day still counts,
// one second more doesn't.
test.each([
  [-5, '0s'],
  [59, '59s'],
  [720, '12m'],
  [725, '12m 5s'],
  [10_800, '3h'],
  [12_059, '3h 20m'],
  [86_400, '24h'],
  [86_401, 'Ongoing'],
])('%s seconds on air read "%s"', (seconds, text) => {
  const now = Date.parse('2027-01-01T12:00:00Z')
  expect(formatDuration(new Date(now - seconds * 1000).toISOString(), now)).toBe(text)
  expect(formatDuration('soon', now)).toBe('—')
})

test.each([
  [3725, '1h 2m'],
  [59, '0m 59s'],
  [-1, '0m 0s'],
  ['many', '0m 0s'],
])('a stream of %s seconds lasted %s', (seconds, text) => expect(lasted(seconds)).toBe(text))

test('initials of names that people give themselves', () => {
  expect(['ana maria lopez', ' 🦊 fox', '  ', null].map(initialsOf)).toEqual(['AM', '🦊F', '?', '?'])
})

test('the stage of each format', () => {
  const see = (session: object) => {
    const { format, label, note, people } = stageOf(session as LiveSession)
    return [format, label, note, people.map(({ icon, name }) => `${icon} ${name}`)]
  }
  const guests = ['Ben', '', 'Cleo'].map(nickname => ({ nickname }))
  expect(see({ format: 'MULTI', max_guests: 1 })).toEqual([
    'multi',
    'Multi · 1',
    'Up to 1 guest',
    ['person_add Open slot'],
  ])
  // Six guests without `max_guests` fill the usual three seats, and the label goes without a
  // number.
  expect(see({ format: 'multi', guests: [...guests, ...guests] })).toEqual([
    'multi',
    'Multi',
    'Up to 3 guests',
    ['person Ben', 'person Guest', 'person Cleo'],
  ])
  // Nobody can make a page draw a billion seats.
  expect(stageOf({ format: 'multi', max_guests: 1e9 } as LiveSession).people).toHaveLength(24)
  expect(see({ format: 'audio', host_nickname: 'Ana', mood: 'deep' })).toEqual([
    'audio',
    'Audio',
    'Deep',
    ['mic Ana'],
  ])
  expect(see({ format: 'date', guest_nickname: 'Ben' })[3]).toEqual(['person Host', 'person Ben'])
  // Every plain object inherits `constructor`, so only an own-key lookup falls back to solo.
  expect(see({ format: 'constructor' }).slice(0, 2)).toEqual(['solo', 'Solo'])
})
