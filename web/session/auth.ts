/*
 * Builds `window.AuthUtils`, through which a page signs people in and out and learns whether a
 * session stands. `login` and `verifyMFA` both send through `post` and, once a token comes back,
 * start the session through `begin`. `initializeAuth` sets `authed` from `takeUpSession`, which
 * tries the stored token, then a refresh, then the cookie. The tokens live in `localStorage` and
 * are read afresh on each call, so a change made by another tab counts at once.
 */
import type { AuthUtilsModule, SignedIn } from '#core/globals/session.ts'
import { readClaims } from '#core/page/token-clock.ts'
import type { AuthTokenResponse } from '#core/records/auth.ts'
import { userIdOf } from '#core/session/claims.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { apiBase } from '#web/http/api-base.ts'
import { followSession } from './follow-session.ts'
import { isUnanswered, refreshSession } from './renew.ts'
import { restoreFromCookie } from './restore.ts'
import { loginMessage, recordOf, verifyRefusal } from './sign-in-texts.ts'
import { signOut } from './sign-out.ts'
import { startSession } from './start-session.ts'
import { tellSignOuts } from './tell-sign-out.ts'
import { keepToken, whoIsHere } from './tokens.ts'

const { accessToken, refreshToken } = sessionKeys
const NO_REPLY = 'Network error. Please try again.'

/**
 * The request for the cookie that is under way, shared by whoever asks meanwhile; null when there
 * is none.
 */
let restoring: ReturnType<typeof restoreFromCookie> | null = null

/** Posts to the backend and reads the JSON reply, whatever its status. */
async function post(path: string, body: Record<string, unknown>, options: RequestInit = {}) {
  // Noted before the request goes out, for the comparison once the body has been read.
  const person = whoIsHere()
  // `headers` and `body` come after the spread, so headers given in `options` are merged with the
  // content type instead of replacing it.
  const reply = await fetch(AuthUtils.getAPI() + path, {
    method: 'POST',
    ...options,
    headers: { 'Content-Type': 'application/json', ...options.headers },
    body: JSON.stringify(body),
  })
  // A body that isn't JSON throws here, even with an error status. An HTML page sent with a 502
  // thus ends as `NO_REPLY` in the callers, not as a refusal.
  const answer = recordOf(await reply.json())
  // The tokens would take the place of somebody who was quicker.
  if (whoIsHere() !== person) throw new Error('Somebody else has signed in meanwhile')
  return { ok: reply.ok, status: reply.status, body: answer }
}

/** Puts the new session in the place of whatever was there before. */
function begin(reply: AuthTokenResponse & { access_token: string }): SignedIn {
  startSession(reply.access_token, reply.refresh_token)
  return { success: true, token: reply.access_token, userId: reply.user_id, nickname: reply.nickname ?? '' }
}

/** Whether the stored session stands, or could be renewed or restored. */
async function takeUpSession(): Promise<boolean> {
  const stored = AuthUtils.getStoredToken()
  if (AuthUtils.isTokenValid(stored)) return true
  if (stored && AuthUtils.getRefreshToken()) {
    // Taken before the renewal, so that `isUnanswered` is asked about this attempt.
    const began = Date.now()
    // One refresh for everybody: the backend takes a refresh token once only.
    await (window.ApiUtils?.refreshToken() ?? refreshSession(AuthUtils.getAPI()))
    // The outcome is read from storage: a token other than the old one counts, whether the renewal
    // or a new sign-in put it there.
    const renewed = AuthUtils.getStoredToken()
    if (renewed && renewed !== stored) return true
    // After a refusal, the cookie has been asked as well.
    if (!isUnanswered(began)) return false
  }
  // Reached without a stored token, without a refresh token, or when the refresh got no answer.
  const session = await AuthUtils.restoreSession()
  if (session?.token) AuthUtils.setStoredToken(session.token)
  // Without an answer, somebody may still have signed in meanwhile.
  return !!session?.token || AuthUtils.isAuthenticated()
}

/**
 * An empty string counts as no token, too.
 */
const hasToken = (body: AuthTokenResponse): body is AuthTokenResponse & { access_token: string } =>
  !!body.access_token

/**
 * The methods call each other through this constant and not through `this`, so they also work when
 * taken off the object.
 */
const AuthUtils: AuthUtilsModule = {
  authed: false,
  _unansweredAt: 0,

  getAPI: () => apiBase('local'),
  getFingerprint: () => window.AppConfig?.getDeviceFingerprint?.() || '',
  isMobile: () => !!window.AppConfig?.isMobile,

  isTokenValid(token) {
    const claims = AuthUtils.decodeToken(token)
    // `exp` counts seconds and the clock milliseconds. At 5,999 ms the clock gives 5, so an `exp`
    // of 5 still holds and 4 doesn't. A missing or zero `exp` sets no end.
    return !!claims && !(claims.exp && claims.exp < Math.floor(Date.now() / 1000))
  },
  decodeToken(token) {
    // No token at all ends here as well, quietly: `undefined` isn't 3. Only a token with three
    // parts that cannot be read is logged.
    if (token?.split('.').length !== 3) return null
    const claims = readClaims(token)
    // The token itself stays out of the console.
    if (!claims) console.error('[AuthUtils] The access token cannot be read')
    return claims
  },
  // Decoding comes first, so a token of the wrong shape gives null before its claims are searched
  // for an id.
  getUserIdFromToken: token => (AuthUtils.decodeToken(token) ? userIdOf(token) : null),

  getStoredToken: () => localStorage.getItem(accessToken),
  setStoredToken: token => keepToken(accessToken, token),
  getRefreshToken: () => localStorage.getItem(refreshToken),
  setRefreshToken: token => keepToken(refreshToken, token),
  isAuthenticated: () => AuthUtils.isTokenValid(AuthUtils.getStoredToken()),

  restoreSession() {
    // Cleared after success and failure alike; otherwise every later call would get the old
    // outcome again.
    restoring ??= restoreFromCookie(AuthUtils.getAPI()).finally(() => {
      restoring = null
    })
    return restoring
  },

  async login(address, password) {
    try {
      // Sent both in the body and as a header. It is an empty string where the page has no
      // `AppConfig` to ask.
      const fingerprint = AuthUtils.getFingerprint()
      const { ok, status, body } = await post(
        '/api/auth/login',
        { email: address, password, fingerprint },
        {
          credentials: 'include',
          headers: {
            'X-Device-Fingerprint': fingerprint,
            'X-Platform': AuthUtils.isMobile() ? 'mobile' : 'desktop',
          },
        },
      )
      if (!ok) return { success: false, error: loginMessage(status, body) }
      // No session starts yet. The caller passes `pendingId` on to `verifyMFA` together with the
      // code.
      if (body.mfa_required)
        return { success: false, mfaRequired: true, pendingId: (body as AuthTokenResponse).pending_id ?? '' }
      if (!hasToken(body)) return { success: false, error: 'Login failed' }
      // The address is the one typed in, not one from the reply.
      return { ...begin(body), email: address }
    } catch (error) {
      // An error thrown while the session starts ends up here too, since `begin` runs inside the
      // `try`.
      console.error('[AuthUtils] No usable answer to the sign-in:', error)
      return { success: false, error: NO_REPLY }
    }
  },

  async verifyMFA(pendingId, code) {
    try {
      const { ok, body } = await post('/api/auth/mfa/verify', {
        pending_id: pendingId,
        code,
        fingerprint: AuthUtils.getFingerprint(),
      })
      if (!ok) return { success: false, ...verifyRefusal(body) }
      if (!hasToken(body)) return { success: false, error: null, message: 'Invalid verification code' }
      return begin(body)
    } catch (error) {
      console.error('[AuthUtils] No usable answer to the code:', error)
      return { success: false, error: NO_REPLY }
    }
  },

  logout: signOut,

  async initializeAuth() {
    try {
      AuthUtils.authed = await takeUpSession()
    } catch (error) {
      AuthUtils.authed = false
      // Having no session is an ordinary outcome of a start, so an error that mentions 401 stays
      // out of the console. Either way the promise is fulfilled, and callers have to look at
      // `authed`.
      if (!/401|Unauthorized/.test(String(error))) console.error('[AuthUtils] The start check failed:', error)
    }
  },
}

window.AuthUtils = AuthUtils
// Whoever is stored at this moment becomes the person that the page belongs to, and later changes
// are measured against them.
followSession()
tellSignOuts()
