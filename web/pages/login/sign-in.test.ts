/*
 * Runs sign-in attempts against a scripted backend and checks the sentence a refusal turns into,
 * what is sent, and what stays untouched. Most tests go through one shared attempt that turns a
 * rejection into its text.
 */
import { expect, test, vi } from 'vitest'
import { sendSignIn } from '#web/session/api.ts'
import { answer, openPage, tokenOf } from '#web/session/test-page.ts'
import { hasOwnToken, refusalText } from './sign-in.ts'

/**
 * The leading space is deliberate test data: the last comparison of the request body expects it to
 * go out unchanged.
 */
const form = { email: ' ana@lumora.test', password: 'secret' }
const { signal } = new AbortController()
/**
 * A refusal resolves to its sentence, so tests compare plain values instead of catching errors.
 */
const attempt = () => sendSignIn(form, null, signal).catch(refusalText)

// A code inside a `detail` record wins over the outer `error`, so `rate_limited` hides
// `account_locked` and gets the general text. A `detail` that is a string isn't read as a code,
// and `constructor` finds nothing because the texts are in a Map.
test.each([
  [{ detail: { error: 'account_locked' } }, 'Account is locked. Please contact support.'],
  [{ detail: { error: 'rate_limited' }, error: 'account_locked' }, 'Invalid email or password'],
  [{ detail: 'account_locked' }, 'Invalid email or password'],
  [{ detail: { error: 'constructor' } }, 'Invalid email or password'],
  ['<html>', 'Invalid email or password'],
])('refused with %j', async (body, text) => {
  await openPage(() => answer(body, 403))
  expect(await attempt()).toBe(text)
})

test.each([
  ['no network', () => Promise.reject(new TypeError('Failed to fetch'))],
  ['a service in trouble', () => answer({}, 503)],
])('%s is no word against the password', async (_, backend) => {
  await openPage(backend)
  expect(await attempt()).toContain('Lumora can’t be reached')
})

test('a wrong password is sent once and leaves the earlier session as it is', async () => {
  const { signIn, asked } = await openPage(() => answer({ detail: {} }, 401), '/auth/login/')
  signIn(tokenOf(1, -5))
  // A copy, because comparing the live storage with itself would always succeed.
  const before = { ...localStorage }
  expect(await attempt()).toBe('Invalid email or password')
  expect(asked()).toEqual(['/api/auth/login'])
  expect({ ...localStorage }).toEqual(before)
})

test('the page sends the same without its helpers', async () => {
  const { sent } = await openPage(() => answer({ error: 'email_not_verified' }, 403))
  await attempt()
  // From here the helper is gone, so the second attempt has to build body and headers itself.
  vi.stubGlobal('ApiUtils', undefined)
  expect(await attempt()).toBe('Please verify your email address before logging in.')
  const [one, other] = sent('/api/auth/login')
  expect(other!.body).toBe(one!.body)
  expect(Object.fromEntries(other!.headers)).toEqual(Object.fromEntries(one!.headers))
  expect(JSON.parse(String(one!.body))).toEqual({ ...form, fingerprint: 'f1', turnstile_token: null })
})

test('a token has to be readable and of the person whom the reply names', () => {
  const access_token = tokenOf(7)
  // The ids are compared strictly: 7 matches 7 but not '7'. A reply that names nobody passes if
  // its token can be read.
  expect(hasOwnToken({ access_token, user_id: 7 })).toBe(true)
  expect(hasOwnToken({ access_token })).toBe(true)
  expect(hasOwnToken({ access_token, user_id: '7' as never })).toBe(false)
  expect(hasOwnToken({ access_token: 'x.y.z', user_id: 7 })).toBe(false)
  expect(hasOwnToken({ user_id: 7 })).toBe(false)
})
