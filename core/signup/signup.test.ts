/*
 * Runs the sign-up helpers on tables of inputs chosen at their limits. Dates of "now" are passed
 * in, so results don't depend on the day of the run.
 */
import { expect, test } from 'vitest'
import { ageOf, birthdayText, birthYears, daysIn, keptBirthday, readBirthday } from './birthday.ts'
import { isEmailAddress } from './email-address.ts'
import { checkPassword, repeatsSign } from './password-rules.ts'

// The second has seven characters, one too few. In the third, Ü is outside A-Z and none of its
// signs is on the special list.
test.each([
  ['', []],
  ['Aa1!aaa', ['uppercase', 'lowercase', 'number', 'special']],
  ['Ümlaut 1~`/\\\'"', ['length', 'lowercase', 'number']],
  ['Str0ng-one', ['length', 'uppercase', 'lowercase', 'number', 'special']],
])('password %j meets %j', (password, met) => {
  const rules = Object.entries(checkPassword(password))
  expect(rules.filter(([, rule]) => rule.met).map(([name]) => name)).toEqual(met)
})
test('each special sign counts', () => {
  for (const sign of '!@#$%^&*()_+-=[]{}|;:,.<>?') expect(checkPassword(sign).special.met, sign).toBe(true)
})
// An emoji takes two UTF-16 units; the `u` flag makes the pattern compare whole characters.
test.each([
  ['aab11b', false],
  ['Aaa', false],
  ['baaa', true],
  ['a🙂🙂🙂', true],
])('%s repeats a sign too often: %s', (password, repeats) => expect(repeatsSign(password)).toBe(repeats))

// In 2026, 29 February rolls over to 1 March, so on 28 February the birthday is still ahead: 2026
// - 2008 - 1 = 17.
test.each([
  ['2009-03-14', '2027-03-14T00:00', 18],
  ['2009-03-15', '2027-03-14T23:59', 17],
  ['2008-02-29', '2026-02-28T12:00', 17],
  ['2008-02-29', '2026-03-01T00:00', 18],
  ['2010-03-01', '2028-02-29T12:00', 17],
  ['2009-04-31', '2027-04-30T12:00', 17],
])('born %s, on %s somebody is %i', (born, now, age) =>
  expect(ageOf(readBirthday(born)!, new Date(now))).toBe(age),
)
// Day 0 of the following month is the last of this one. An empty year counts as 2000, a leap year.
test.each([
  ['', '', 31],
  [2, '', 29],
  [2, 2001, 28],
  [2, 2004, 29],
  [4, 2004, 30],
] as const)('month %s of %s has %i days', (month, year, days) => expect(daysIn(month, year)).toBe(days))
test('years to choose from', () => {
  // 2027 - 18 = 2009 comes first, and the 83rd entry is 2009 - 82 = 1927.
  const years = birthYears(new Date('2027-06-01T12:00'))
  expect([years[0], years.at(-1)]).toEqual([2009, 1927])
})
test('a birthday as text and back', () => {
  expect(birthdayText({ year: 1990, month: 4, day: 7 })).toBe('1990-04-07')
  for (const text of [null, '', '1990-04', '1990-04-07-01', 'a-b-c']) expect(readBirthday(text)).toBeNull()
})

// The last three turn on age: 17 until tomorrow, 18 today, and 127, above the limit of 120.
test.each([
  ['1990-04-07', true],
  ['1990-02-30', false],
  ['1990-13-01', false],
  ['1990-04-1.5', false],
  ['2009-06-02', false],
  ['2009-06-01', true],
  ['1900-01-01', false],
])('a kept birthday %s is good: %s', (text, is) =>
  expect(!!keptBirthday(text, new Date('2027-06-01T12:00'))).toBe(is),
)

test.each([
  ['a@b.c', true],
  ['a@b.c ', false],
  ['a@b@c.d', false],
  ['a@.c', false],
  ['a@b.', false],
  ['a@bc', false],
])('%j is an address: %s', (text, is) => expect(isEmailAddress(text)).toBe(is))
