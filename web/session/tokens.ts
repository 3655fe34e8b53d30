import { noteClock } from '#core/page/token-clock.ts'
import type { AuthTokenResponse } from '#core/records/auth.ts'
import { userIdOf } from '#core/session/claims.ts'
import { sessionKeys } from '#core/storage/session.ts'

export const storedToken = (): string | null =>
  window.AuthUtils?.getStoredToken() || localStorage.getItem(sessionKeys.accessToken)
export const storedRefreshToken = (): string | null =>
  window.AuthUtils?.getRefreshToken() || localStorage.getItem(sessionKeys.refreshToken)

/** Whose session this browser has. */
export const whoIsHere = () => userIdOf(storedToken())

/** Writes one of the two tokens, or removes it. The only place where that happens, so that the phone's copies follow. */
export function keepToken(key: 'jwt' | 'refresh_token', token: string | null | undefined) {
  if (token) localStorage.setItem(key, token)
  else localStorage.removeItem(key)
  // Whoever gets an access token is signed in.
  if (token && key === sessionKeys.accessToken) localStorage.removeItem(sessionKeys.signedOut)
  window.__luTokensChanged?.()
}

/** Takes over what a refresh brought. Other tabs look for a new access token first. */
export function keepRenewed({ access_token, refresh_token }: AuthTokenResponse) {
  if (access_token) {
    noteClock(access_token)
    keepToken(sessionKeys.accessToken, access_token)
    if (window.AuthUtils) window.AuthUtils.authed = true
  }
  if (refresh_token) keepToken(sessionKeys.refreshToken, refresh_token)
}

/** Whether both tokens name the same person. A token that names nobody is given the benefit of the doubt. */
export function samePerson(one: string | null, other: string | null): boolean {
  const [a, b] = [userIdOf(one), userIdOf(other)]
  return a === null || b === null || String(a) === String(b)
}
