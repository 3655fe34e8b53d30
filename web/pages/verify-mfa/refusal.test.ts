/*
 * Checks which part of a refusal's body gives the words shown.
 */
import { expect, test } from 'vitest'
import { refusalText } from './refusal.ts'

const long = 'x'.repeat(101)
// The code inside `detail` wins over the one beside it, so the first row reads as expired, not
// invalid. A list speaks through its first entry, and texts of 101 characters give way to a
// general one.
test.each([
  [
    { detail: { error: 'expired_code', message: 'unused' }, error: 'invalid_code' },
    'Code has expired. Please request a new one.',
  ],
  [{ error: 'odd' }, 'odd'],
  [{ error: long }, 'Verification failed'],
  [{ detail: [{ message: 'Too short' }] }, 'Too short'],
  [{ detail: [] }, 'Validation error'],
  [{ detail: 'Slow down' }, 'Slow down'],
  [{ detail: long }, 'Verification failed'],
  [{ detail: { odd: 1 }, message: 'unused' }, 'Invalid verification code'],
  [{ message: 'Later' }, 'Later'],
  [{}, 'Invalid verification code'],
])('%j', (body, text) => expect(refusalText(body)).toBe(text))
