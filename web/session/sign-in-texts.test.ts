/*
 * Checks which text people get to read when a sign-in or a code is refused. Known error codes have
 * sentences of their own and unknown ones are appended to a general text. Otherwise the backend's
 * own words serve, or a fallback where it gave none.
 */
import { expect, test } from 'vitest'
import { loginMessage, verifyRefusal } from './sign-in-texts.ts'

/**
 * One character over a hundred: loginMessage passes such a detail on with status 429, while
 * verifyRefusal replaces it with its general text.
 */
const long = 'x'.repeat(101)

test.each([
  [422, {}, 'Please check your input. Make sure your password is at least 6 characters long.'],
  [401, { detail: { error: 'invalid_credentials' } }, 'Invalid email or password. Please try again.'],
  [403, { error: 'account_locked' }, 'Account is locked. Please contact support.'],
  [403, { error: 'odd', message: 'unused' }, 'Login failed: odd'],
  [422, { detail: [{ msg: 'Not an address' }, { msg: 'unused' }] }, 'Not an address'],
  [422, { detail: [] }, 'Validation error'],
  [429, { detail: long }, long],
  [500, { message: 'Back in a minute' }, 'Back in a minute'],
  [500, {}, 'Login failed'],
])('sign-in refused with %i and %j', (status, body, text) => {
  expect(loginMessage(status, body)).toBe(text)
})

// `error` is null unless the body names a code, even where a message was found.
test.each([
  [
    { detail: { error: 'expired_code' } },
    'expired_code',
    'Verification code has expired. Please request a new one.',
  ],
  [{ error: 'odd' }, 'odd', 'Verification failed: odd'],
  [{ detail: long }, null, 'Verification failed'],
  [{ detail: [{ message: 'Six digits, please' }] }, null, 'Six digits, please'],
  [{ detail: { hint: 1 } }, null, 'Invalid verification code'],
  [{ message: 'Try the newest code' }, null, 'Try the newest code'],
])('code refused with %j', (body, error, message) => {
  expect(verifyRefusal(body)).toEqual({ error, message })
})
