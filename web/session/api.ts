import { fetchWithin } from '../http/fetch-within.ts'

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
