import { expect, it, vi } from 'vitest'
import { formatDurationWords, formatRelativeTime, formatTimeOfDay } from './time.ts'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

it.each([
  [-HOUR, 'just now'],
  [59_000, 'just now'],
  [61_000, '1 minute ago'],
  [90 * MINUTE, '1 hour ago'],
  [7 * DAY - HOUR, '6 days ago'],
  [7 * DAY, 'Mar 3'],
])('words a time %i ms ago', (ago, words) => {
  vi.useFakeTimers({ now: new Date(2026, 2, 10, 12) })
  expect(formatRelativeTime(Date.now() - ago)).toBe(words)
  vi.useRealTimers()
})

it('gives the date from the wanted age on, and nothing for no time', () => {
  expect(formatRelativeTime(Date.now() - DAY, { maxDays: 1 })).not.toContain('ago')
  for (const time of ['', null, 'soon'])
    expect([formatRelativeTime(time), formatTimeOfDay(time)]).toEqual(['', ''])
})

it.each([
  [0, '0 seconds'],
  [65, '1 minute 5 seconds'],
  [120, '2 minutes'],
  [3725, '1 hour 2 minutes'],
  [7200, '2 hours'],
  [-5, '0 seconds'],
  [Number.NaN, '0 seconds'],
])('words %d seconds', (seconds, words) => {
  expect(formatDurationWords(seconds)).toBe(words)
})
