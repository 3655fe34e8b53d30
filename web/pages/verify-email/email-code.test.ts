/*
 * Runs both requests against a stubbed `fetch` and compares the words they end with. `answer` sets
 * the next reply, and `told` turns a thrown error into its message, so success and refusal are
 * compared alike.
 */
import { expect, test, vi } from 'vitest'
import { confirmEmail, sendCodeTo } from './email-code.ts'

const long = 'x'.repeat(101)
const told = (promise: Promise<string>) => promise.catch((error: Error) => error.message)
const answer = (status: number, body: unknown) =>
  vi.stubGlobal(
    'fetch',
    async () => new Response(typeof body === 'string' ? body : JSON.stringify(body), { status }),
  )

// The 200 and the 429 are judged by status alone, so an empty or HTML body does no harm. An empty
// `detail` gives way to the general text.
test.each([
  [200, '', 'Verification code sent successfully!'],
  [429, '<html>', 'A code was just sent — check your inbox (including spam).'],
  [422, { detail: 'Unfinished' }, 'Unfinished'],
  [422, { detail: '' }, 'Failed to send verification code'],
  [502, '<html>', 'Network error. Please try again.'],
])('asked for a code: %i with %j', async (status, body, text) => {
  answer(status, body)
  expect(await told(sendCodeTo('lea@mail.example'))).toBe(text)
})

// The same 101 characters are refused as a plain `detail`, but shown whole as `detail.message`,
// which has no limit on length.
test.each([
  [200, '', 'Email verified successfully! Redirecting to login...'],
  [400, { detail: long }, 'Verification failed'],
  [400, { detail: { message: long } }, long],
  [400, { error: 'Too late' }, 'Too late'],
  [502, '<html>', 'Network error. Please check your connection and try again.'],
])('sent the code: %i with %j', async (status, body, text) => {
  answer(status, body)
  expect(await told(confirmEmail('lea@mail.example', '123456'))).toBe(text)
})

test('an answer that gets lost is looked up, and so is the refusal of a code that it used up', async () => {
  const email = 'lea@mail.example'
  window.ProfileCache = { getProfile: async () => ({ email, email_verified: true }) } as never
  // No reply arrives at all, so only the profile can tell that the address was confirmed.
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
  expect(await told(confirmEmail(email, '123456'))).toContain('Email verified')
  answer(400, { detail: 'Too old' })
  expect(await told(confirmEmail(email, '123456'))).toContain('Email verified')
  // The profile belongs to another address, so it proves nothing here and the refusal stands.
  expect(await told(confirmEmail('other@mail.example', '123456'))).toBe('Too old')
})
