/*
 * Checks that `nextQuarter` moves on to the coming quarter, drops the seconds and carries over
 * into the next hour, day and year.
 */
import { expect, test } from 'vitest'
import { fieldTime } from '#core/time/field-time.ts'
import { nextQuarter } from './local-time.ts'

test.each([
  ['2027-03-04T10:00:30', '2027-03-04T10:15'],
  ['2027-03-04T10:14:00', '2027-03-04T10:15'],
  ['2027-03-04T10:50:00', '2027-03-04T11:00'],
  ['2027-12-31T23:55:00', '2028-01-01T00:00'],
])('at %s the next quarter of an hour is %s', (now, next) => {
  expect(fieldTime(nextQuarter(new Date(now)))).toBe(next)
})
