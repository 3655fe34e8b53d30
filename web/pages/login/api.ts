/*
 * Posts the sign-in form with a device fingerprint, through the global helper if it is there and
 * by plain fetch otherwise. Both ways send the same fields and headers.
 */
import type { AuthTokenResponse } from '#core/records/auth.ts'
import { apiBase } from '#web/http/api-base.ts'
import { isMobile } from '#web/session/is-mobile.ts'

const PATH = '/api/auth/login'

/** Asks the backend to sign somebody in; rejects with what it answers otherwise. */
export async function sendSignIn(
  form: { email: string; password: string },
  turnstileToken: string | null,
  signal: AbortSignal,
): Promise<AuthTokenResponse> {
  const { ApiUtils, AppConfig } = window
  const fingerprint = AppConfig?.getDeviceFingerprint?.() || ''
  const fields = { ...form, fingerprint, turnstile_token: turnstileToken }
  // `??` lets a configured `false` stand as desktop; only a missing setting falls back to
  // `isMobile()`.
  const headers = {
    'X-Device-Fingerprint': fingerprint,
    'X-Platform': (AppConfig?.isMobile ?? isMobile()) ? 'mobile' : 'desktop',
  }
  if (ApiUtils) return ApiUtils.post(PATH, fields, { headers, signal })

  const reply = await fetch(apiBase('local') + PATH, {
    method: 'POST',
    credentials: 'include',
    signal,
    headers: { 'Content-Type': 'application/json', ...headers },
    body: JSON.stringify(fields),
  })
  if (reply.ok) return reply.json()
  // A body that isn't JSON still yields a `detail`, so the caller gets an error with the status
  // rather than a parsing failure.
  const { detail, message, error } = await reply.json().catch(() => ({ detail: 'Request failed' }))
  throw Object.assign(new Error(message), { status: reply.status, detail, error })
}
