import type { AuthTokenResponse } from '#core/records/auth.ts'
import { readClaims } from '#core/session/claims.ts'
import { apiBase } from '#web/http/api-base.ts'
import { isMobile } from '#web/session/is-mobile.ts'

const PATH = '/api/auth/login'

const refusals = new Map<unknown, string>([
  ['account_locked', 'Account is locked. Please contact support.'],
  ['email_not_verified', 'Please verify your email address before logging in.'],
  ['too_many_attempts', 'Too many failed login attempts. Please try again in 1 hour.'],
])

/** Asks the backend to sign somebody in; rejects with what it answers otherwise. */
export async function sendSignIn(
  form: { email: string; password: string },
  turnstileToken: string | null,
  signal: AbortSignal,
): Promise<AuthTokenResponse> {
  const { ApiUtils, AppConfig } = window
  const fingerprint = AppConfig?.getDeviceFingerprint?.() || ''
  const fields = { ...form, fingerprint, turnstile_token: turnstileToken }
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
  const { detail, message, error } = await reply.json().catch(() => ({ detail: 'Request failed' }))
  throw Object.assign(new Error(message), { status: reply.status, detail, error })
}

/** What the form says about a failed attempt: mostly the same, so that nobody learns who has an account. */
export function refusalText(failure: unknown): string {
  const { detail, error } = failure as { detail?: unknown; error?: unknown }
  const isRecord = typeof detail === 'object' && detail && !Array.isArray(detail)
  const code = isRecord ? (detail as { error?: unknown }).error : error
  return refusals.get(code) ?? 'Invalid email or password'
}

/** Whether the reply's token can be read and belongs to the person whom the reply names. */
export function hasOwnToken(reply: AuthTokenResponse): reply is AuthTokenResponse & { access_token: string } {
  const claims = readClaims(reply.access_token)
  return !!claims && (!reply.user_id || claims.uid === reply.user_id)
}
