import { fetchWithin } from '#web/http/fetch-within.ts'

/** Milliseconds that the backend has to answer. */
const LIMIT = 10_000

/**
 * A wrong password may be answered as a token that has run out is. So the token is renewed before, and nothing is sent
 * a second time.
 */
async function post(path: string, body: unknown) {
  const { getAPI, getToken } = window.AdminUtils!
  if (!window.AuthUtils?.isTokenValid(getToken())) await window.ApiUtils?.refreshToken()
  return fetchWithin(LIMIT, getAPI() + path, {
    method: 'POST',
    headers: { Authorization: `Bearer ${getToken()}`, 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  })
}

/** The two halves of proving once more who one is. Their refusals are read by the status alone. */
export const verifyPassword = (password: string) => post('/api/admin/mfa/verify-password', { password })
export const verifyTotp = (mfa_token: string | null, totp_code: string) =>
  post('/api/admin/mfa/verify-totp', { mfa_token, totp_code })
