/*
 * Runs the authenticator setup against a played backend, from asking for a secret to a code that
 * is taken. The tests share the one reactive `setup` object, which is put back to its first values
 * before each of them. Leaving the page is watched through a mock of `navigate`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { playBackend } from '../test-backend.ts'
import { confirm, loadSetup, setup } from './setup.ts'

/**
 * Copied at import, before a test has changed anything. A shallow copy is enough, since the fields
 * hold only plain values and null.
 */
const fresh = { ...setup }
const navigate = vi.fn()
beforeEach(() => {
  Object.assign(setup, fresh)
  navigate.mockClear()
  window.AdminPJAX = { navigate } as never
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
const refused = (detail: string, status = 400) => new Response(JSON.stringify({ detail }), { status })
const uri = 'otpauth://totp/x?secret=ABC'

test('no new secret is made for whoever has one', async () => {
  const { asked } = playBackend({ 'GET mfa/status': () => ({ mfa_enabled: true }) })
  await loadSetup()
  expect([setup.alreadyEnabled, asked.length]).toEqual([true, 1])
})

// A reason of 99 characters is still shown as it came; with 100 the general text takes its place.
test.each([
  ['is given', () => ({ otpauth_uri: uri }), null],
  ['is refused', () => refused('x'.repeat(99)), 'x'.repeat(99)],
  ['is refused at length', () => refused('x'.repeat(100)), 'Could not start MFA setup'],
  ['gets no answer', () => Promise.reject(new TypeError()), 'Could not load MFA setup. Please try again.'],
])('a secret that %s', async (_, reply, error) => {
  // A status refused with 503 counts as not enabled, so the secret is asked for all the same.
  playBackend({ 'GET mfa/status': () => refused('', 503), 'GET mfa/setup': reply })
  await loadSetup()
  expect(setup).toMatchObject({ setupError: error, otpauthUri: error ? null : uri, loading: false })
})

test('only six digits are sent, and once', async () => {
  const { asked, said } = playBackend({ 'POST mfa/confirm-setup': () => new Response(null, { status: 204 }) })
  for (const typed of ['', '12345', '1234567', '12345a', '123 456']) {
    setup.totpCode = typed
    await confirm()
    expect(setup.confirmError).toBe('Please enter the 6-digit code from your authenticator app.')
  }
  setup.totpCode = ' 123456 '
  // The first call sets `confirming` before it waits for anything, so the second returns without
  // sending.
  await Promise.all([confirm(), confirm()])
  expect(asked.map(({ body }) => body)).toEqual([{ code: '123456' }])
  expect(said).toEqual(['Two-factor authentication enabled.'])
  expect(navigate).toHaveBeenCalledExactlyOnceWith(`${location.origin}/admin/`)
})

test.each([
  [() => refused('Too late.'), 'Too late.'],
  [() => refused('x'.repeat(100)), 'Invalid code. Please try again.'],
  [() => ({ success: false }), 'Invalid code. Please try again.'],
])('a code that was not taken can be typed again', async (reply, error) => {
  playBackend({ 'POST mfa/confirm-setup': reply })
  setup.totpCode = '123456'
  await confirm()
  expect(setup).toMatchObject({ confirmError: error, confirming: false, totpCode: '123456' })
  expect(navigate).not.toHaveBeenCalled()
})

test('a code whose answer got lost may have been taken', async () => {
  let isTaken = false
  let isOnline = false
  playBackend({
    'POST mfa/confirm-setup': () => {
      if (isTaken) return refused('Invalid code. Please try again.')
      isTaken = true
      throw new TypeError('Failed to fetch')
    },
    'GET mfa/status': () => (isOnline ? { mfa_enabled: isTaken } : Promise.reject(new TypeError())),
  })
  setup.totpCode = '123456'
  await confirm()
  // The status cannot be read either, so the doubt remains and the error is shown.
  expect(setup.confirmError).toBe('Could not confirm code. Please try again.')
  isOnline = true
  // The same code is now refused, but the status says it was taken, which clears the error and
  // leaves the page.
  await confirm()
  expect(setup.confirmError).toBeNull()
  expect(navigate).toHaveBeenCalledOnce()
})
