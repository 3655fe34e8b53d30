import type { AuthTokenResponse } from '#core/records/auth.ts'
import { parseRateLimit } from '../session/useApi.ts'
import { sendSignIn } from './api.ts'
import { refusal } from './request.ts'

export type Outcome =
  | { tokens: AuthTokenResponse }
  /** The account has a second factor: the sign-in goes on under this id. */
  | { pendingId: string }
  /** Too many attempts; seconds until the next one, when the backend says. */
  | { pause: number | null }

interface Credentials {
  email: string
  password: string
  /** An empty text when the captcha gave none. */
  captcha: string
}

/** Asks the backend to sign somebody in. Whatever it refuses is thrown in words for the person. */
export async function signInWithPassword(
  { email, password, captcha }: Credentials,
  leaving?: AbortSignal,
): Promise<Outcome> {
  const fingerprint = window.AppConfig?.getDeviceFingerprint?.() || ''
  const { ok, status, body } = await sendSignIn(
    { email, password, fingerprint, turnstile_token: captcha || undefined },
    { leaving, headers: { 'X-Device-Fingerprint': fingerprint, 'X-Platform': 'mobile' } },
  )
  if (!ok) {
    const limit = parseRateLimit(status, body)
    if (limit) return { pause: limit.retryAfterSeconds }
    const code = (body.detail as { error?: unknown } | undefined)?.error ?? body.detail
    throw refusal(status, body, refusedCaptcha(status, code) ?? 'Incorrect email or password.')
  }
  const tokens: AuthTokenResponse = body
  if (tokens.mfa_required && tokens.pending_id) return { pendingId: tokens.pending_id }
  if (!tokens.access_token) throw new Error('The reply holds no access token')
  return { tokens }
}

/** The backend's own words when it didn't take the captcha's token. */
function refusedCaptcha(status: number, code: unknown): string | undefined {
  if (status === 400 && typeof code === 'string' && code.includes('security token')) return code
}
