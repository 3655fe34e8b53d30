import type { AuthTokenResponse } from '#core/records/auth.ts'
import { jsonWithin } from '../http/fetch-within.ts'
import { askForRefresh } from './api.ts'
import { keepRenewed, keepToken, samePerson, storedRefreshToken, storedToken } from './tokens.ts'

/** Milliseconds that other tabs may take first. */
const PATIENCE = 5000
/** Milliseconds for new tokens, once the backend has begun to answer. */
export const TOKENS_LIMIT = 5000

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

/** Whether a reply says something about the session. A backend that is down or has had enough doesn't. */
export const isVerdict = ({ status }: Response): boolean => status < 500 && status !== 429

/** The backend gave no verdict on the session, so that it may still be good. */
export function noteUnanswered() {
  if (window.AuthUtils) window.AuthUtils._unansweredAt = Date.now()
}

/** Whether that has happened since then (ms since the epoch). */
export const isUnanswered = (since: number): boolean => (window.AuthUtils?._unansweredAt ?? 0) >= since

/** The site's sign-in keeps no refresh token: there, the backend's cookie stands for the session. */
async function renewFromCookie(): Promise<boolean> {
  const token = storedToken()
  const session = token ? await window.AuthUtils?.restoreSession() : null
  // Somebody else has been quicker.
  if (storedToken() !== token) return !!storedToken()
  if (!session) return false
  const isOwn = samePerson(token, session.token ?? null)
  // The restore has kept the refresh token that came along.
  if (isOwn) keepRenewed({ access_token: session.token })
  else keepToken('refresh_token', null)
  return isOwn
}

/** Gets new tokens for the stored ones. False when the backend has none to give; never rejects. */
export async function refreshSession(base: string): Promise<boolean> {
  const sent = storedRefreshToken()
  if (!sent) return renewFromCookie()
  const outcome = await inTurn(PATIENCE, async () => {
    // Another tab has been quicker.
    if (storedRefreshToken() !== sent) return !!storedToken()
    try {
      const reply = await askForRefresh(base, sent)
      if (!reply.ok) {
        if (isVerdict(reply)) return 'refused'
        noteUnanswered()
        return false
      }
      const tokens: AuthTokenResponse = await jsonWithin(TOKENS_LIMIT, reply)
      // Somebody signed out, or in, while the answer was on its way.
      if (storedRefreshToken() !== sent) return false
      keepRenewed(tokens)
      return true
    } catch (error) {
      console.debug('[ApiUtils] The refresh got no answer:', error)
      noteUnanswered()
      return false
    }
  })
  // The answer to an earlier refresh may have been lost. Its token is used up then, yet the session goes on.
  return outcome === 'refused' ? renewFromCookie() : outcome
}
