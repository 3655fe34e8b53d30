/*
 * Pins each boundary between the units of age, and the empty text for an unreadable time.
 */
import { expect, test } from 'vitest'
import { formatTime } from './format-time.ts'

const SECOND = 1000
const HOUR = 3600 * SECOND
test.each([
  [-HOUR, 'just now'],
  [59 * SECOND, 'just now'],
  [60 * SECOND, '1m ago'],
  [HOUR, '1h ago'],
  [24 * HOUR - SECOND, '23h ago'],
  [24 * HOUR, '1d ago'],
  [7 * 24 * HOUR - SECOND, '6d ago'],
  [7 * 24 * HOUR, 'Mar 2'],
])('%i ms ago reads %s', (age, text) => {
  // Noon without a zone is local time, which keeps "Mar 2" clear of midnight wherever the test
  // runs.
  const now = Date.parse('2026-03-09T12:00:00')
  expect(formatTime(new Date(now - age).toISOString(), now)).toBe(text)
})

test('a time that cannot be read is left out', () => {
  expect([formatTime(null), formatTime('soon')]).toEqual(['', ''])
})
