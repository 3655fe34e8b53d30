/*
 * Checks the helpers for writing to, treating and inviting many people at once, and the way search
 * filters turn into stored criteria and back. They are called directly with plain values, without
 * stubs. The current time is passed in as an argument, so results don't depend on the day of the
 * run. Filters go through `toCriteria` first, and both the description and the filters read back
 * are taken from its result.
 */
import { expect, test } from 'vitest'
import type { WeeklyAvailability } from '../records/dates.ts'
import { pendingReceivers, upcomingTimes } from './bulk-dates.ts'
import { giftBill } from './bulk-gifts.ts'
import { vibes, withNextSnippet, withToken } from './bulk-message.ts'
import { defaultSearchName, describeCriteria, fromCriteria, toCriteria } from './criteria.ts'
import { newFilters } from './filters.ts'

const [deep, fun] = vibes

test('a tone’s snippets take turns at the end of the message', () => {
  const [first, second, third] = deep.snippets
  let message = ''
  // Adding `first` merely makes a fourth round; the callback ignores its elements. Each round
  // continues from the last message, and after the third snippet (2 + 1) % 3 leads back to the
  // first.
  const seen = deep.snippets.concat(first).map(() => {
    message = withNextSnippet(message, deep.snippets)
    return message
  })
  expect(seen).toEqual([first, second, third, first])
  expect(withNextSnippet('Hi', fun.snippets)).toBe(`Hi\n\n${fun.snippets[0]}`)
  // The second snippet is no longer at the end, so it stays as the person's own text and the first
  // one is added below.
  expect(withNextSnippet(`${second} And you?`, deep.snippets)).toBe(`${second} And you?\n\n${first}`)
})

// One space is put between text and token unless the text is empty or already ends with one. A
// message that has the token comes back unchanged.
test.each([
  ['', '{name}'],
  ['Hello', 'Hello {name}'],
  ['Hello ', 'Hello {name}'],
  ['{name}, hello', '{name}, hello'],
])('a name is added to "%s" once', (message, expected) => {
  expect(withToken(message, '{name}')).toBe(expected)
})

test('gifts cost their price for everybody; one at the very balance can be had', () => {
  const catalog = [250, 500, 2000, 2001].map((price_cents, n) => ({ id: n + 1, price_cents }))
  // Ids 1 and 2 cost 250 + 500 = 750 for each person, so 2250 for three, which is more than 2000.
  const bill = giftBill(catalog, [2, 1], 3, 2000)
  expect(bill).toMatchObject({ perPerson: 750, total: 2250, isOverBalance: true })
  // The gift for 2000 equals the balance and stays affordable; 2001 is locked.
  expect(bill.locked.map(({ id }) => id)).toEqual([4])
  expect(giftBill(catalog, [2, 1], 3, 2250).isOverBalance).toBe(false)
})

test.each([
  [{ profile_secure_ids: ['a'], user_ids: ['a'] }, ['a']],
  [{ user_ids: ['b'] }, ['b']],
  [{}, []],
  [null, []],
])('%o names whoever still has to answer', (reply, ids) => {
  expect(pendingReceivers(reply)).toEqual(ids)
})

test('a weekly slot begins within seven days; the hour in which it begins is too late', () => {
  const week = (...slots: [day: number, start: string][]) =>
    slots.map(([week_day, slot_start]) => ({ week_day, slot_start, slot_end: '23:00' }))
  // A Wednesday.
  const at = (hour: number, minute: number) => new Date(2025, 0, 15, hour, minute)
  // Weekdays count as in `getDay`, from Sunday as 0: 3 is this Wednesday, 5 the Friday after.
  const both = week([3, '18:00'], [5, '09:00'])
  expect(upcomingTimes(both, at(17, 40))).toEqual([at(18, 0), new Date(2025, 0, 17, 9, 0)])
  expect(upcomingTimes(both, at(18, 5))).toEqual([new Date(2025, 0, 17, 9, 0)])
  // Hours alone are compared for today, so 18:30 is gone at 18:00 already.
  expect(upcomingTimes(week([3, '18:30']), at(18, 0))).toEqual([])
  // Tuesday is (2 - 3 + 7) % 7 = 6 days ahead, and an empty start counts as 18:00.
  expect(upcomingTimes(week([2, '']), at(12, 0))).toEqual([new Date(2025, 0, 21, 18, 0)])
  // Today's slot without a start is dropped at any hour, even though 18:00 is still ahead.
  expect(upcomingTimes(week([3, '']), at(12, 0))).toEqual([])
  for (const none of [[{ flexible: true }] as WeeklyAvailability, [], null])
    expect(upcomingTimes(none, at(12, 0))).toEqual([])
})

const women = { ...newFilters(), genders: ['Female'], ageMin: 25, ageMax: 35, maxDistance: 50 }
// The short name omits an untouched distance and the trust limit; the description shows both.
test.each([
  [newFilters(), '18-80', 'Age 18-80 · < 200 miles'],
  [women, 'Female, 25-35, < 50 miles', 'Female · Age 25-35 · < 50 miles'],
  [
    { ...newFilters(), minDistance: 10, maxDistance: 60, minReputation: 40 },
    '18-80, 10–60 miles ring',
    'Age 18-80 · 10–60 miles ring · Trust 40%+',
  ],
])('filters %# are named and described', (filters, name, line) => {
  expect([defaultSearchName(filters), describeCriteria(toCriteria(filters))]).toEqual([name, line])
  expect(fromCriteria(toCriteria(filters))).toEqual(filters)
})

test('of filters that the deck has saved, only what both name alike is known', () => {
  // `ageMin` and `bodyTypes` have no effect on the results below: the age keeps its default and
  // the description leaves it out.
  const deck = { ageMin: 30, genders: ['Male'], ethnicities: ['White/Caucasian'], bodyTypes: ['Slim'] }
  expect(describeCriteria(deck)).toBe('Male · White/Caucasian')
  expect(fromCriteria(deck)).toEqual({ ...newFilters(), genders: ['Male'], ethnicities: ['White/Caucasian'] })
  expect([describeCriteria(undefined), fromCriteria(undefined)]).toEqual(['All', newFilters()])
})
