/*
 * Checks the age labels against a fixed `now`, close to the limits where minutes, hours, weekdays
 * and dates take over from each other.
 */
import { expect, test } from 'vitest'
import { blockedLabel, timeLabel } from './time-label.ts'

// A Tuesday, by the clock of whoever runs this.
const now = new Date(2027, 0, 12, 15, 0).getTime()
/**
 * Negative seconds give a time in the future, which counts as "now".
 */
const ago = (seconds: number) => new Date(now - seconds * 1000).toISOString()
const HOUR = 3600

test.each([
  [-100, 'now', 'Blocked just now'],
  [59, 'now', 'Blocked just now'],
  [119, '1m', 'Blocked 1m ago'],
  [HOUR - 1, '59m', 'Blocked 59m ago'],
  [24 * HOUR - 1, '23h', 'Blocked 23h ago'],
  [24 * HOUR, 'Mon', 'Blocked on Mon'],
  [7 * 24 * HOUR, 'Jan 5', 'Blocked on Jan 5'],
])('%i seconds ago is "%s"', (seconds, label, blocked) => {
  expect([timeLabel(ago(seconds), now), blockedLabel(ago(seconds), now)]).toEqual([label, blocked])
})
// All three make an invalid date, whose age is NaN; without the check for it they would fall
// through to the date format.
test('no time has no age', () => {
  expect([timeLabel('', now), timeLabel(null, now), timeLabel('soon', now)]).toEqual(['', '', ''])
})
