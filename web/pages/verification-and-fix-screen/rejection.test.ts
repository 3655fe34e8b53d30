/*
 * Checks what `rejectionOf` makes of a refused document's status, and how a waiting time is
 * worded.
 */
import { expect, test } from 'vitest'
import { formatHoursUntil, rejectionOf } from './rejection.ts'

const retryTitle = 'Government ID — Retryable Issue'
// An explicit `retryable` outweighs the reason, so a blurry photo marked false still means a
// restart. Without the mark, keywords decide, in upper or lower case. Retries that aren't told
// count as 3; with 0 left, the way is to wait.
test.each([
  [{ retryable: false, rejection_reason: 'Blurry photo' }, 'restart', undefined],
  [{ rejection_reason: 'Document EXPIRED' }, 'retake', retryTitle],
  [{ rejection_reason: 'Forged' }, 'restart', undefined],
  [{}, 'restart', undefined],
  [{ retryable: true, retries_remaining: 1 }, 'retake', retryTitle],
  [{ retryable: true, retries_remaining: 0 }, 'wait', retryTitle],
])('%j leads to %s', (status, way, title) => expect(rejectionOf(status)).toMatchObject({ way, title }))

test('what is shown of it', () => {
  // 120 characters are the most that is shown as it came; one more brings the general sentence.
  const reason = 'x'.repeat(120)
  expect(rejectionOf({ rejection_reason: reason, retry_count: 0 })).toMatchObject({
    reason,
    retriesUsed: '0 of 3 retries used',
  })
  expect(rejectionOf({ rejection_reason: `${reason}x` })).toMatchObject({
    reason: 'Document verification failed. Please retake your photo.',
    retriesUsed: undefined,
  })
})

// Part of an hour counts as a whole one: 90 minutes are 1.5 hours and become 2. A time gone by is
// "soon".
test.each([
  [30, '1 hour'],
  [90, '2 hours'],
  [25 * 60, '25 hours'],
  [-1, 'soon'],
])('%i minutes are %s', (minutes, words) => {
  const now = Date.parse('2027-01-01T12:00Z')
  expect(formatHoursUntil(new Date(now + minutes * 60_000).toISOString(), now)).toBe(words)
})
test.each([null, undefined, 'odd'])('%s is a day', time => expect(formatHoursUntil(time)).toBe('24 hours'))
