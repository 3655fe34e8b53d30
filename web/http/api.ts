/*
 * Gives the page its way to the backend as `window.ApiUtils`. The JSON methods go through
 * `request`, which sends, queues writes while offline and deals with a 401, and then through
 * `answerTo`, which reads the body within a limit. Uploads take a path of their own and never
 * queue. After a refusal, `afterRefusal` decides whether the call is repeated once with the token
 * then stored, fails as unanswered, or starts the way to the sign-in page. Calls share the offline
 * flag, the queue, the redirect flag and the running refresh.
 */
import { friendlyDetail, friendlyError } from '#core/errors/friendly-error.ts'
import { OFFLINE } from '#core/errors/offline.ts'
import type { ApiUtilsModule, RequestOptions } from '#core/globals/session.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import { userIdOf } from '#core/session/claims.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { within } from '#core/time/within.ts'
import { afterRefusal, detailOf } from '#web/session/after-refusal.ts'
import { isOver } from '#web/session/end-warning.ts'
import { leaveRefused } from '#web/session/refused-session.ts'
import { refreshSession } from '#web/session/renew.ts'
import { apiBase } from './api-base.ts'
import { ApiError, jsonOf, safeMessage, signInNeeded } from './api-error.ts'
import { OfflineQueue } from './offline-queue.ts'
import { type Manner, noAnswer, send } from './send.ts'

const plain: Manner = { limit: 10_000, timeoutMessage: 'Request timed out. Check your connection.' }
/** A long list takes a while on a slow network. */
const reading: Manner = { ...plain, limit: 60_000 }
const uploading: Manner = { limit: 60_000, timeoutMessage: 'Upload timed out. Check your connection.' }
const REFUSED = 'Request failed'

/**
 * Its `waiting` array is also handed out as `_offlineQueue`. The queue empties that array in
 * place, so both keep meaning the same list.
 */
const queue = new OfflineQueue()

/** What came back. Its body may get stuck on the way, and others wait behind it. */
async function answerTo<T>(
  reply: Response,
  manner: Manner,
  refused: string,
  read: typeof jsonOf<T> = jsonOf,
): Promise<T> {
  // `undefined` counts as no answer in time, so a reader must not resolve to it for a good reply.
  const answer = await within(manner.limit, read(reply, refused))
  if (answer === undefined) throw noAnswer(manner)
  return answer
}

async function request(endpoint: string, options: RequestOptions = {}, isRetry = false): Promise<Response> {
  const token = ApiUtils.getToken()
  if (ApiUtils._isOffline) {
    // Only a write may wait, and not if the caller sets `now`. A GET, which a missing method also
    // means, fails at once.
    const canWait = !options.now && (options.method ?? 'GET').toUpperCase() !== 'GET'
    if (canWait) return queue.add(endpoint, options, token)
    throw new ApiError(OFFLINE, { isOffline: true })
  }
  const reply = await send(endpoint, options, token, plain).catch(error => {
    if (!(error instanceof ApiError)) console.error('API request failed:', error)
    throw error
  })
  if (reply.status !== 401 || isSignIn(endpoint)) return reply
  if (isRedirecting()) throw signInNeeded()

  const detail = await detailOf(reply)
  // No refresh after a second refusal, for a session that is over, or for the refresh call itself,
  // which would set off another.
  const mayRefresh = !isRetry && !isOver(detail) && !endpoint.includes('/api/auth/refresh')
  const outcome = await afterRefusal(token, mayRefresh)
  // The repeat reads the token afresh. If it is refused too, `isRetry` leads to the sign-in error
  // below instead of a loop.
  if (outcome === 'again' && !isRetry) return request(endpoint, options, true)
  if (outcome === 'unanswered') throw noAnswer(plain)
  if (outcome === 'over') ApiUtils._handleAuthFailure(detail)
  throw signInNeeded()
}

async function upload<T>(endpoint: string, body: FormData, options: RequestOptions = {}): Promise<T> {
  const attempt = (token: string | null) =>
    send(endpoint, { method: 'POST', body, ...options }, token, uploading)
  const token = ApiUtils.getToken()
  let reply = await attempt(token)
  if (reply.status === 401) {
    const outcome = await afterRefusal(token, !isRedirecting())
    if (outcome === 'unanswered') throw noAnswer(uploading)
    if (outcome === 'over') ApiUtils._handleAuthFailure()
    if (outcome !== 'again') throw signInNeeded()
    // A second 401 is not looked into again: `answerTo` gets it like any other reply.
    reply = await attempt(ApiUtils.getToken())
  }
  return answerTo(reply, uploading, 'Upload failed')
}

/** A wrong password or code says nothing of the session that may be stored. */
const isSignIn = (endpoint: string) => /\/api\/auth\/(login|mfa\/verify)$/.test(endpoint)

/** The sign-in page is on its way: another refusal changes nothing any more. */
const isRedirecting = () => ApiUtils._redirecting || !!window.ProfileCache?._redirecting

const withBody =
  (method: string) =>
  async <T>(endpoint: string, data?: unknown, options?: RequestOptions): Promise<T> => {
    // Only null and undefined mean no body; 0, false and '' are sent as JSON. `options` come last
    // below, so a method or body given there wins.
    const body = data === undefined || data === null ? undefined : JSON.stringify(data)
    return answerTo(await ApiUtils.request(endpoint, { method, body, ...options }), plain, REFUSED)
  }

const ApiUtils: ApiUtilsModule = {
  _isOffline: false,
  _offlineQueue: queue.waiting,
  _redirecting: false,
  _refreshPromise: null,

  getAPI: () => apiBase('keep'),
  getToken: () => localStorage.getItem(sessionKeys.accessToken),
  request: (endpoint, options) => request(endpoint, options),
  // The longer limit covers the body alone. The head must still arrive within the 10 seconds of
  // `plain`, unless `timeoutMs` says otherwise.
  get: async (endpoint, options) =>
    answerTo(await ApiUtils.request(endpoint, { method: 'GET', ...options }), reading, REFUSED),
  post: withBody('POST'),
  put: withBody('PUT'),
  patch: withBody('PATCH'),
  async delete(endpoint, options) {
    const reply = await ApiUtils.request(endpoint, { method: 'DELETE', ...options })
    // A good answer with an empty body becomes {}, since `JSON.parse` would throw on ''.
    return answerTo(reply, plain, REFUSED, async (reply, refused) =>
      reply.ok ? JSON.parse((await reply.text()) || '{}') : jsonOf(reply, refused),
    )
  },
  upload,

  setOffline(offline) {
    ApiUtils._isOffline = offline
    if (offline || !queue.waiting.length) return
    // The flag is already down, so replayed requests go out instead of back into the queue. A
    // stored token is renewed first. What user 7 wrote is rejected if user 8 has signed in since;
    // an entry without an owner is sent whoever is there.
    void queue.replay(
      async () => ApiUtils.getToken() && ApiUtils._attemptTokenRefresh(),
      ({ owner, endpoint, options }) =>
        owner === null || owner === userIdOf(ApiUtils.getToken())
          ? ApiUtils.request(endpoint, options)
          : Promise.reject(signInNeeded()),
    )
  },
  _dropQueue: () => queue.drop(),

  refreshToken: () => ApiUtils._attemptTokenRefresh(),
  _attemptTokenRefresh() {
    // Callers that come while a refresh runs share its promise. It is cleared on success and
    // failure alike, so that a later call can start a new one.
    ApiUtils._refreshPromise ??= refreshSession(ApiUtils.getAPI()).finally(() => {
      ApiUtils._refreshPromise = null
    })
    return ApiUtils._refreshPromise
  },
  isAuthHandoffInFlight() {
    if (ApiUtils._isLeaving) return true
    try {
      // A missing expiry becomes 0 and an unreadable one NaN; neither counts as in flight.
      const until = Number(localStorage.getItem(sessionKeys.oauthStateExpiry))
      return !!localStorage.getItem(sessionKeys.oauthState) && Number.isFinite(until) && until > Date.now()
    } catch {
      return false
    }
  },
  resetRedirectFlag() {
    ApiUtils._redirecting = false
  },
  _handleAuthFailure(detail = '') {
    // The backend ends the old session before the new token has come back from the provider.
    if (ApiUtils.isAuthHandoffInFlight()) return
    // Both flags go up before leaving, so that refusals arriving meanwhile stop at
    // `isRedirecting`.
    ApiUtils._redirecting = true
    if (window.ProfileCache) window.ProfileCache._redirecting = true
    leaveRefused({ detail, keepDraft: true })
  },

  friendlyDetail,
  friendlyError,
  _buildSafeErrorMessage: safeMessage,
}

window.ApiUtils = ApiUtils
window.getAPI = () => ApiUtils.getAPI()
atSessionEnd(() => ApiUtils._dropQueue())
// The way back from the sign-in page may show this page as it was left, where every refusal would lead nowhere.
window.addEventListener('pageshow', ({ persisted }) => {
  if (!persisted) return
  ApiUtils.resetRedirectFlag()
  window.ProfileCache?.resetRedirectFlag()
})
