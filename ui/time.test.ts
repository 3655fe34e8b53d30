/*
 * Checks how ages, durations and the current day are worded. Where the outcome hangs on the
 * moment, the clock is faked, and given back at the end.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { formatDurationWords, formatRelativeTime, formatTimeOfDay } from './time.ts'
import { useToday } from './useToday.ts'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

it.each([
  [-HOUR, 'just now', 'just now'],
  [59_000, 'just now', 'just now'],
  [61_000, '1 minute ago', '1m ago'],
  [90 * MINUTE, '1 hour ago', '1h ago'],
  [7 * DAY - HOUR, '6 days ago', '6d ago'],
  [7 * DAY, 'Mar 3', 'Mar 3'],
])('words a time %i ms ago', (ago, words, letters) => {
  // March 10, as months count from 0. At noon, seven days back is still March 3 if the clocks were
  // changed by an hour in between.
  vi.useFakeTimers({ now: new Date(2026, 2, 10, 12) })
  const time = Date.now() - ago
  expect([formatRelativeTime(time), formatRelativeTime(time, { short: true })]).toEqual([words, letters])
  vi.useRealTimers()
})

it('gives the date from the wanted age on, and nothing for no time', () => {
  expect(formatRelativeTime(Date.now() - DAY, { maxDays: 1 })).not.toContain('ago')
  for (const time of ['', null, 'soon'])
    expect([formatRelativeTime(time), formatTimeOfDay(time)]).toEqual(['', ''])
})

// Only two units are told: 3725 seconds are 1 hour, 2 minutes and 5 seconds, and the 5 are
// dropped.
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

it('knows that a day has begun while a page was open, or the phone asleep', () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 10, 23, 59) })
  const scope = effectScope()
  const today = scope.run(useToday)!
  expect(today.value).toBe('2026-03-10')
  vi.advanceTimersByTime(MINUTE)
  expect(today.value).toBe('2026-03-11')
  // Sets the clock without running any timer, as when a phone sleeps, so the new day has to come
  // from `visibilitychange`.
  vi.setSystemTime(new Date(2026, 2, 12, 7))
  document.dispatchEvent(new Event('visibilitychange'))
  expect(today.value).toBe('2026-03-12')
  scope.stop()
  expect(vi.getTimerCount()).toBe(0)
  vi.useRealTimers()
})
