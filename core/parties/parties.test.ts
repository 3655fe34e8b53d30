/*
 * Checks the rules that turn a party's record into what a screen needs. Timing comes first:
 * labels, check-in, the moment of the start across zones, and the order of a list. Then come the
 * person's relation to a party and the reading of raw records with missing or odd fields. Moments
 * are passed in as `now` where the result depends on them, so those tests don't hang on the day
 * they run.
 */
import { expect, test } from 'vitest'
import type { Party } from '../records/parties.ts'
import { readParty } from './read-party.ts'
import { relationTo } from './relation.ts'
import { beginsAt, inOrder, isCheckinOpen, isPast, timingLabel } from './timing.ts'

const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE

test('the timing of a party, seen from its start', () => {
  const party_date = '2025-03-08T21:00:00'
  // Built from local parts, as `party_date` has no zone here and is read by the device's clock.
  // Month 2 is March.
  const start = new Date(2025, 2, 8, 21).getTime()
  // Milliseconds from the start, with rows on both sides of each limit. Exactly 48 hours before is
  // still "Upcoming" and exactly 24 still "Tomorrow"; the start itself is "Today". Check-in is
  // open from 30 minutes before to 2 hours after, both ends included, so a party can be past and
  // still let people check in.
  const cases: [from: number, label: string, isOpen: boolean][] = [
    [-48 * HOUR, 'Upcoming', false],
    [-48 * HOUR + SECOND, 'Tomorrow', false],
    [-24 * HOUR, 'Tomorrow', false],
    [-24 * HOUR + SECOND, 'Today', false],
    [-30 * MINUTE - SECOND, 'Today', false],
    [-30 * MINUTE, 'Today', true],
    [0, 'Today', true],
    [SECOND, 'Past', true],
    [2 * HOUR, 'Past', true],
    [2 * HOUR + SECOND, 'Past', false],
  ]
  const seen = cases.map(([from]) => {
    const now = start + from
    const label = timingLabel({ party_date }, now)
    // The label and `isPast` must change at the same second, so each row compares them.
    expect(isPast({ party_date }, now)).toBe(label === 'Past')
    return [from, label, isCheckinOpen({ party_date }, now)]
  })
  expect(seen).toEqual(cases)
})

test.each([null, undefined, '', 'soon'])('a party on %j is never past, and has no check-in', party_date => {
  const party = { party_date }
  expect([timingLabel(party), isPast(party), isCheckinOpen(party)]).toEqual(['Upcoming', false, false])
})

test('a party begins when the clocks there say so, wherever its guest is', () => {
  // New York is five hours behind UTC in winter, so 21:00 becomes 02:00 of the next day, and four
  // hours behind once the clocks have changed. `date` serves where `party_date` is missing, and an
  // offset in the text wins over `timezone`.
  const cases: [Parameters<typeof beginsAt>[0], moment: string][] = [
    [{ party_date: '2025-03-08T21:00:00', timezone: 'America/New_York' }, '2025-03-09T02:00:00Z'],
    // The clocks went forward an hour before.
    [{ party_date: '2025-03-09T03:30:00', timezone: 'America/New_York' }, '2025-03-09T07:30:00Z'],
    [{ date: '2025-06-01T09:00:00', timezone: 'Asia/Kolkata' }, '2025-06-01T03:30:00Z'],
    [{ party_date: '2025-06-01T09:00:00+02:00', timezone: 'Asia/Kolkata' }, '2025-06-01T07:00:00Z'],
  ]
  for (const [party, moment] of cases) expect(beginsAt(party)).toBe(Date.parse(moment))
  const unknown = { party_date: '2025-06-01T09:00:00', timezone: 'Moon/Crater' }
  // A zone that nobody knows leaves the device's own clock to decide.
  expect(beginsAt(unknown)).toBe(new Date(2025, 5, 1, 9).getTime())
})

test('parties to come stand before those that were', () => {
  const at = (party_date: string | null, timezone = 'UTC') => ({ party_date, timezone })
  // Half past eight in New York is later than nine in Berlin.
  const [soon, later] = [
    at('2025-06-03T21:00:00', 'Europe/Berlin'),
    at('2025-06-03T20:30:00', 'America/New_York'),
  ]
  const [old, older, never] = [at('2025-06-01T20:00:00'), at('2024-06-01T20:00:00'), at(null)]
  // Midnight UTC between the old parties and those to come.
  const now = Date.UTC(2025, 5, 2)
  // The next to begin comes first, at 19:00 UTC before 00:30 UTC, though the texts would sort the
  // other way. Past ones run from the latest back, and one without a date stands last.
  expect(inOrder([never, older, later, old, soon], now)).toEqual([soon, later, old, older, never])
})

test('what somebody is to a party', () => {
  const cases: [Partial<Party>, ReturnType<typeof relationTo>][] = [
    [{ is_host: true, is_approved_guest: true, user_request_status: 'pending' }, 'host'],
    [{ is_approved_guest: true, user_request_status: 'pending' }, 'approved'],
    [{ user_request_status: 'waitlist', join_request_status: 'pending' }, 'waitlist'],
    [{ join_request_status: 'invited' }, 'invited'],
    // The record knows of no request, whatever the screen thought.
    [{ user_request_status: null }, null],
    [{ is_host: false, is_approved_guest: false }, 'pending'],
  ]
  // "pending" is what the screen believed. It counts only where the record names no status at all,
  // as in the last row; a status of `null` is an answer and overrides it.
  for (const [party, relation] of cases)
    expect([party, relationTo(party, 'pending')]).toEqual([party, relation])
})

test('a party is read with whatever was written into it', () => {
  // The record may come wrapped in `party`, with short names and numbers as text.
  expect(readParty({ party: { party_id: 7, lat: '40.7', lng: -74 } })).toMatchObject({
    party_id: 7,
    latitude: 40.7,
    longitude: -74,
  })
  const odd = {
    party_id: 7,
    latitude: 400,
    longitude: 'x',
    max_guests: null,
    bring_items: 'soup',
    distance: '1.5',
    host_reputation: 1e9,
    required_gift_item: { id: 3 },
  }
  // Values out of range or of the wrong kind are dropped one by one instead of spoiling the whole
  // record, and a missing guest count becomes 0.
  expect(readParty(odd)).toMatchObject({
    latitude: null,
    longitude: null,
    max_guests: undefined,
    bring_items: [],
    distance_miles: 1.5,
    host_reputation: undefined,
    current_guests_count: 0,
    // Without it, a host who changes the party would take the entry gift away.
    required_gift_item: { virtual_item_id: 3, price_cents: 0 },
  })
  // Greenwich has a place; nobody's party is in the sea at zero and zero.
  const at = (latitude: number, longitude: number) => readParty({ id: 1, latitude, longitude })?.latitude
  expect([at(51.48, 0), at(0, 0)]).toEqual([51.48, null])
  // Whether a party has no pictures or just doesn't tell makes a difference to the first one.
  expect([readParty({ id: 1 })?.media, readParty({ id: 1, media: [] })?.media]).toEqual([undefined, []])
  // Without an id there is no party to speak of, so the result is `null` and not an empty record.
  expect([readParty({}), readParty(null)]).toEqual([null, null])
})
