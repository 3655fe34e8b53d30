import type { RestoredSession } from '#core/globals/session.ts'
import { noteClock } from '#core/page/token-clock.ts'
import type { AuthTokenResponse } from '#core/records/auth.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { jsonWithin, TimedOut } from '../http/fetch-within.ts'
import { askForSession } from './api.ts'
import { inTurn, isVerdict, noteUnanswered, TOKENS_LIMIT } from './renew.ts'
import { keepToken, storedRefreshToken, storedToken } from './tokens.ts'

/** Milliseconds that other tabs may take first. */
const PATIENCE = 2000

/** Pages of people who are just signing in: an old session must not come in between. */
const SIGN_IN_PAGES = [
  '/login',
  '/register',
  '/oauth-callback',
  '/verify-mfa',
  '/forgot-password',
  '/reset-password',
]
/** The end of a registration, where the cookie stands for the new account. */
const REVIEW = '/register/security-clearance-review'

function mayRestore(): boolean {
  const { pathname } = location
  const isSigningIn = !pathname.includes(REVIEW) && SIGN_IN_PAGES.some(page => pathname.includes(page))
  return !isSigningIn && !localStorage.getItem(sessionKeys.signedOut)
}

/**
 * Takes up the session that the backend's cookie stands for. Null when there is none, or when
 * somebody has signed in meanwhile; never rejects.
 */
export async function restoreFromCookie(base: string): Promise<RestoredSession | null> {
  if (!mayRestore()) return null
  const stored = () => [storedToken(), storedRefreshToken()].join()
  const before = stored()
  return inTurn(PATIENCE, async () => {
    // Another tab has been quicker.
    if (stored() !== before) return null
    try {
      const reply = await askForSession(base)
      if (!isVerdict(reply)) noteUnanswered()
      if (!reply.ok) {
        if (reply.status === 401) console.debug('[Session] No session to restore')
        else console.warn('[Session] Restoring the session failed with status', reply.status)
        return null
      }
      const { access_token, refresh_token, user_id }: AuthTokenResponse = await jsonWithin(
        TOKENS_LIMIT,
        reply,
      )
      // Somebody signed out, or in, while the answer was on its way.
      if (!mayRestore() || stored() !== before) return null
      noteClock(access_token)
      if (refresh_token) keepToken(sessionKeys.refreshToken, refresh_token)
      return { success: true, token: access_token, userId: user_id }
    } catch (error) {
      noteUnanswered()
      const isNetwork = error instanceof TimedOut || error instanceof TypeError
      console[isNetwork ? 'debug' : 'error']('[Session] Restoring the session failed:', error)
      return null
    }
  })
}
