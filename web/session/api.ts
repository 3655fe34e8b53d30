import type { AuthTokenResponse } from '#core/records/auth.ts'
import { apiBase } from '../http/api-base.ts'
import { fetchWithin } from '../http/fetch-within.ts'
import { isMobile } from './is-mobile.ts'

/** Milliseconds that the backend has to answer. */
const REFRESH_LIMIT = 5000
const RESTORE_LIMIT = 2000
const SIGN_OUT_LIMIT = 10_000

const post = (limit: number, address: string, init: RequestInit) =>
  fetchWithin(limit, address, { method: 'POST', credentials: 'include', ...init })
const headers = { 'Content-Type': 'application/json' }

/** Exchanges a refresh token for new tokens. The backend takes each one once. */
export const askForRefresh = (base: string, refresh_token: string): Promise<Response> =>
  post(REFRESH_LIMIT, `${base}/api/auth/refresh`, { headers, body: JSON.stringify({ refresh_token }) })

/** Asks for the session that the backend's cookie stands for. */
export const askForSession = (base: string): Promise<Response> =>
  post(RESTORE_LIMIT, `${base}/api/auth/restore-session`, { headers })

/**
 * Ends the session that the cookie stands for, and the one of the access token where it is still known. The request
 * outlives the page.
 */
export const askForSignOut = (
  base: string,
  accessToken: string | null,
  signal: AbortSignal,
): Promise<Response> =>
  post(SIGN_OUT_LIMIT, `${base}/api/auth/logout`, {
    keepalive: true,
    signal,
    headers: accessToken ? { Authorization: `Bearer ${accessToken}` } : {},
  })

/** Asks the backend to sign somebody in; rejects with what it answers otherwise. */
export async function sendSignIn(
  form: { email: string; password: string },
  turnstileToken: string | null,
  signal?: AbortSignal,
): Promise<AuthTokenResponse> {
  const path = '/api/auth/login'
  const { ApiUtils, AppConfig } = window
  const fingerprint = AppConfig?.getDeviceFingerprint?.() || ''
  const fields = { ...form, fingerprint, turnstile_token: turnstileToken }
  const headers = {
    'X-Device-Fingerprint': fingerprint,
    'X-Platform': (AppConfig?.isMobile ?? isMobile()) ? 'mobile' : 'desktop',
  }
  // Nobody signs in minutes later, when the network is back and they have gone.
  if (ApiUtils) return ApiUtils.post(path, fields, { headers, signal, now: true })

  const reply = await fetch(apiBase('local') + path, {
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
