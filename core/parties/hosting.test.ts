/*
 * Checks the reckoning with party times as texts: the end from a start and a clock, then whether a
 * start is still ahead in the party's zone.
 */
import { expect, test } from 'vitest'
import { endOf, isToCome, timeThere } from './hosting.ts'

test.each([
  ['2035-08-07T21:00', '23:30', '2035-08-07T23:30'],
  ['2035-12-31T22:00', '02:00', '2036-01-01T02:00'],
  ['2035-08-07T21:00', '21:00', '2035-08-08T21:00'],
  // Clocks go forward in that night, wherever the host is.
  ['2035-03-10T22:00', '02:30', '2035-03-11T02:30'],
])('a party from %s until %s ends at %s', (start, clock, end) => {
  expect(endOf(start, clock)).toBe(end)
})

test('a start is to come by the clocks at the party, not by those of its host', () => {
  // This is 16:00 in New York and 22:00 in Berlin; a start in the current minute no longer counts
  // as to come.
  const now = Date.UTC(2035, 7, 7, 20)
  const cases: [start: string, zone: string, isToCome: boolean][] = [
    ['2035-08-07T16:01', 'America/New_York', true],
    ['2035-08-07T16:00', 'America/New_York', false],
    ['2035-08-07T21:59', 'Europe/Berlin', false],
    ['2035-08-07T22:01', 'Europe/Berlin', true],
    ['soon', 'Europe/Berlin', false],
  ]
  expect(cases.map(([start, zone]) => [start, zone, isToCome(start, zone, now)])).toEqual(cases)
  // An unknown zone falls back to the device's clock, so the day and hour are left open.
  expect(timeThere('Nowhere/Land', now)).toMatch(/^2035-08-0\dT\d\d:00$/)
})
