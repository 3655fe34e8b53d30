/*
 * Runs `confirmSignIn` against a stubbed `fetch` and checks both the words of a refusal and
 * whether `isRefusal` takes it for a wrong code. A busy or broken backend must not count as one.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { isRefusal } from './request.ts'
import { confirmSignIn } from './second-factor.ts'

const fetch = vi.fn()
beforeEach(() => {
  // One mock serves all the tests: without the reset, earlier calls would break the check that
  // nothing was sent.
  fetch.mockReset()
  vi.stubGlobal('fetch', fetch)
  vi.stubGlobal('AppConfig', { getDeviceFingerprint: () => 'f1' })
})
const confirm = () => confirmSignIn('p', '123456', new AbortController().signal)

it.each([
  [401, '{"detail":{"error":"fingerprint_mismatch"}}', 'Device verification failed.', true],
  [400, '{"error":"expired_code"}', 'Code has expired. Please go back and log in again.', true],
  [400, '{}', 'Verification failed', true],
  [429, '{"error":"too_many_attempts"}', 'Too many failed attempts.', false],
  [503, '{}', 'Server is not responding.', false],
  [502, '<html>', 'Server is not responding.', false],
])('answered with %i %s: %s', async (status, body, text, isWrongCode) => {
  fetch.mockResolvedValue(new Response(body, { status }))
  // Hands the rejection on as a value, so that text and status can both be looked at; a success
  // fails the test.
  const error: Error = await confirm().then(
    () => expect.unreachable(),
    refused => refused,
  )
  expect(error.message).toContain(text)
  // Only then the code is cleared.
  expect(isRefusal(error)).toBe(isWrongCode)
})

it('sends nothing without a fingerprint', async () => {
  vi.stubGlobal('AppConfig', { getDeviceFingerprint: () => '' })
  await expect(confirm()).rejects.toThrow('Device fingerprint unavailable.')
  expect(fetch).not.toHaveBeenCalled()
})
