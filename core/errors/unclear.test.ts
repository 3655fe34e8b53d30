/*
 * Runs `failureText` over the ways in which a request can end badly and checks which line comes
 * out: the warning that it may have worked, the error's own words, or the given "Not sent".
 */
import { expect, test } from 'vitest'
import { failureText, UNCLEAR } from './unclear.ts'

// The 101 characters are one over the default limit of 100. A detail that is an object still keeps
// the message from being used, since only a missing detail lets it through.
test.each([
  ['a late answer', { isTimeout: true, message: 'Request timed out. Check your connection.' }, UNCLEAR],
  ['a lost connection', new TypeError('Failed to fetch'), UNCLEAR],
  ['a gateway that gave up', { status: 504, detail: 'Gateway Timeout' }, UNCLEAR],
  ['a refusal in words', { status: 400, detail: 'You already asked.' }, 'You already asked.'],
  ['a refusal in long words', { status: 400, detail: 'x'.repeat(101) }, 'Not sent'],
  ['a refusal in code', { status: 400, detail: { error: 'x' }, message: 'Request failed' }, 'Not sent'],
  ['a refusal without a word', { status: 400, message: 'Request failed' }, 'Not sent'],
  ['a crash', { status: 500, detail: 'Internal Server Error' }, 'Not sent'],
  ['no network', { isOffline: true, message: 'You are offline.' }, 'You are offline.'],
  ['nothing', undefined, 'Not sent'],
])('%s', (_, error, line) => {
  expect(failureText(error, 'Not sent')).toBe(line)
})
