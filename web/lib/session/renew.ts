import type { AuthTokenResponse } from '#core/records/auth.ts'
import { fetchWithin } from '../http/fetch-within.ts'
import { keepRenewed, storedRefreshToken, storedToken } from './tokens.ts'

/** Milliseconds that the backend has to answer a refresh. */
const REFRESH_LIMIT = 5000

/**
 * Tabs share their tokens, and the backend takes a refresh token once only: so they renew the session one after
 * another. A tab that doesn't get its turn in time goes ahead.
 */
export async function inTurn<T>(limit: number, renew: () => Promise<T>): Promise<T> {
  let begun: Promise<T> | undefined
  const begin = () => {
    begun ??= renew()
    return begun
  }
  await navigator.locks
    ?.request('lu-session', { signal: AbortSignal.timeout(limit) }, begin)
    .catch(() => undefined)
  return begin()
}

/** The backend gave no verdict on the session, so that it may still be good. */
export function noteUnanswered() {
  if (window.AuthUtils) window.AuthUtils._unansweredAt = Date.now()
}

/** Exchanges the stored refresh token for new tokens. False when there is none or that fails; never rejects. */
export async function refreshSession(base: string): Promise<boolean> {
  const sent = storedRefreshToken()
  if (!sent) return false
  return inTurn(REFRESH_LIMIT, async () => {
    // Another tab has been quicker.
    if (storedRefreshToken() !== sent) return !!storedToken()
    try {
      const reply = await fetchWithin(REFRESH_LIMIT, `${base}/api/auth/refresh`, {
        method: 'POST',
        credentials: 'include',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({ refresh_token: sent }),
      })
      if (reply.status >= 500) noteUnanswered()
      if (!reply.ok) return false
      const tokens: AuthTokenResponse = await reply.json()
      // Somebody signed out, or in, while the answer was on its way.
      if (storedRefreshToken() !== sent) return false
      keepRenewed(tokens)
      return true
    } catch (error) {
      console.debug('[Session] The refresh got no answer:', error)
      noteUnanswered()
      return false
    }
  })
}
