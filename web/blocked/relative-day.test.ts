/*
 * Checks the wordings against a fixed noon. An hour ahead is still "today", and 15 days make two
 * whole weeks, as days and weeks are rounded down.
 */
import { expect, it } from 'vitest'
import { relativeDay } from './relative-day.ts'

it.each([
  ['2026-03-20T13:00:00', 'today'],
  ['2026-03-19T11:00:00', 'yesterday'],
  ['2026-03-17T11:00:00', '3 days ago'],
  ['2026-03-10T11:00:00', '1 week(s) ago'],
  ['2026-03-05T11:00:00', '2 week(s) ago'],
  ['2026-01-05T11:00:00', 'Jan 5'],
  ['2025-12-05T11:00:00', 'Dec 5, 2025'],
  ['soon', ''],
  ['', ''],
])('%s was %s', (time, text) => {
  expect(relativeDay(time, new Date('2026-03-20T12:00:00').getTime())).toBe(text)
})
