import { beforeEach, expect, it, vi } from 'vitest'
import { signInWithCode } from './second-factor.ts'

const tokenOf = (uid: number) => `h.${btoa(JSON.stringify({ uid, exp: 4e9 }))}.s`
const kept = (key: string) => localStorage.getItem(key)
const verifyMFA = vi.fn()

beforeEach(() => {
  localStorage.clear()
  verifyMFA.mockReset()
  vi.stubGlobal('AppConfig', { getDeviceFingerprint: () => 'f1' })
  vi.stubGlobal('AuthUtils', {
    verifyMFA,
    getStoredToken: () => kept('jwt'),
    getRefreshToken: () => kept('refresh_token'),
    setStoredToken: (token: string | null) =>
      token ? localStorage.setItem('jwt', token) : localStorage.removeItem('jwt'),
  })
})

it.each([
  ['fingerprint_mismatch', 'Device verification failed. Please restart the app and try again.'],
  ['expired_code', 'Code has expired. Please go back and log in again.'],
  ['Network error. Please try again.', 'Network error. Please try again.'],
  [null, 'Verification failed'],
])('explains the refusal %s', async (error, text) => {
  verifyMFA.mockResolvedValue({ success: false, error })
  expect(await signInWithCode('p', '123456')).toBe(text)
  expect(kept('jwt')).toBeNull()
})

it('sends nothing without a fingerprint', async () => {
  vi.stubGlobal('AppConfig', { getDeviceFingerprint: () => '' })
  expect(await signInWithCode('p', '123456')).toContain('Device fingerprint unavailable.')
  expect(verifyMFA).not.toHaveBeenCalled()
})

it('ends what another person left behind, and keeps both new tokens', async () => {
  localStorage.setItem('jwt', tokenOf(1))
  localStorage.setItem('edu_dismissed', '["safety_primer"]')
  verifyMFA.mockImplementation(async () => {
    localStorage.setItem('jwt', tokenOf(2))
    localStorage.setItem('refresh_token', 'new')
    return { success: true, token: tokenOf(2) }
  })
  expect(await signInWithCode('p', '123456')).toBeUndefined()
  expect({ ...localStorage }).toEqual({ jwt: tokenOf(2), refresh_token: 'new' })
})
