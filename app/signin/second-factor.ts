/*
 * Sends the code together with the pending id and the device's fingerprint, then returns the
 * tokens or throws an error worded by the backend's key.
 */
import type { AuthTokenResponse } from '#core/records/auth.ts'
import { sendSecondFactor } from './api.ts'
import { refusal, SignInError } from './request.ts'

const device = 'Device verification failed. Please restart the app and try again.'
const texts: Record<string, string> = {
  fingerprint_required: device,
  fingerprint_mismatch: device,
  invalid_code: 'Invalid verification code. Please try again.',
  expired_code: 'Code has expired. Please go back and log in again.',
  too_many_attempts: 'Too many failed attempts. Please wait before trying again.',
}

/** Ends a pending sign-in with the code of the authenticator app. What goes wrong is thrown in words for the person. */
export async function confirmSignIn(
  pending_id: string,
  code: string,
  leaving: AbortSignal,
): Promise<AuthTokenResponse> {
  const fingerprint = window.AppConfig?.getDeviceFingerprint?.()
  if (!fingerprint)
    throw new SignInError('Device fingerprint unavailable. Please restart the app and try again.')
  const { ok, status, body } = await sendSecondFactor({ pending_id, code, fingerprint }, { leaving })
  // A yes without a token is no sign-in and goes on to the refusal below.
  if (ok && body.access_token) return body
  // `Object()` lets a missing or plain-text detail be read without throwing; the key may then
  // stand at the top level.
  const error = Object(body.detail).error ?? body.error
  const message = texts[error]
  // With no known text, the status decides: `{}` with 400 gives "Verification failed", with 503
  // that the server isn't responding.
  throw refusal(status, message && { message }, error ? String(error) : 'Verification failed')
}
