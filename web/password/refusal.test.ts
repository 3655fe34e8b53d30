/*
 * Checks the words for waiting times and for refused reset requests. Both tables run without a
 * backend, as the page's replies are empty.
 */
import { expect, test } from 'vitest'
import { openPage } from '#web/session/test-page.ts'
import { formatTimeRemaining, refusalText } from './refusal.ts'

// Units are rounded down and only two are named: 7325 seconds are 122 minutes, thus 2 hours and 2
// minutes, and the last 5 seconds are dropped.
test.each([
  [undefined, '0 minutes'],
  [1, '1 second'],
  [59, '59 seconds'],
  [119, '1 minute'],
  [3599, '59 minutes'],
  [3600, '1 hour'],
  [3660, '1 hour and 1 minute'],
  [7325, '2 hours and 2 minutes'],
  [90_000, '1 day and 1 hour'],
  [172_859, '2 days'],
])('%s seconds are %s', (seconds, words) => {
  expect(formatTimeRemaining(seconds)).toBe(words)
})

const wait = (time: string) => `Too many reset requests. Please try again in ${time}.`
const message = 'x'.repeat(300)

// In a 429 the message wins over the time, and a formatted time over the seconds. A detail that is
// plain text has neither, hence "a few minutes".
test.each([
  [429, { detail: { message, remaining_time: 5 } }, message],
  [429, { message: 'Top level' }, 'Top level'],
  [429, { detail: { remaining_time: 125 } }, wait('2 minutes')],
  [429, { detail: { remaining_time: 125, remaining_time_formatted: '2:05' } }, wait('2:05')],
  [429, { detail: 'Slow down' }, wait('a few minutes')],
  [400, { detail: [{ msg: 'Not an address' }, { msg: 'unused' }] }, 'Not an address'],
  [500, {}, 'Failed to send reset link. Please try again.'],
])('a refusal with %i and %j', async (status, body, text) => {
  await openPage(() => new Response())
  expect(refusalText(status, body)).toBe(text)
})
