import { startSession } from './start-session.ts'

const device = 'Device verification failed. Please restart the app and try again.'
const texts: Record<string, string> = {
  fingerprint_required: device,
  fingerprint_mismatch: device,
  invalid_code: 'Invalid verification code. Please try again.',
  expired_code: 'Code has expired. Please go back and log in again.',
  too_many_attempts: 'Too many failed attempts. Please wait before trying again.',
}

/** Ends a pending sign-in with the code of the authenticator app. Says what went wrong; nothing after a success. */
export async function signInWithCode(pendingId: string, code: string): Promise<string | undefined> {
  const auth = window.AuthUtils
  if (!auth?.verifyMFA) return 'Authentication service not ready. Please try again.'
  if (!window.AppConfig?.getDeviceFingerprint?.())
    return 'Device fingerprint unavailable. Please restart the app and try again.'

  const before = auth.getStoredToken()
  const result = await auth.verifyMFA(pendingId, code).catch(() => null)
  if (!result) return 'Network error. Please try again.'
  if (!result.success) return result.error ? (texts[result.error] ?? result.error) : 'Verification failed'

  const refresh_token = auth.getRefreshToken() ?? undefined
  // The new tokens are stored already. Only beside the earlier one does it show whose things have to go first.
  if (before) auth.setStoredToken(before)
  startSession({ access_token: result.token, refresh_token })
}
