import type { ProfileCacheModule } from '#core/globals/session.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { apiBase } from '#web/http/api-base.ts'
import { fetchWithin, jsonWithin, TimedOut } from '#web/http/fetch-within.ts'
import { afterRefusal, detailOf } from './after-refusal.ts'
import { isOver } from './end-warning.ts'
import { leaveRefused } from './refused-session.ts'
import { isUnanswered } from './renew.ts'
import { samePerson, storedRefreshToken, storedToken } from './tokens.ts'

/** Milliseconds that the backend has to answer, and as many for what it says. */
const FETCH_LIMIT = 10_000
/** For people whose profile says nothing of where they are. */
const SOMEWHERE = { latitude: 40.7128, longitude: -74.006 }

/** The attempt to take up the session that runs now, and when the last one began. */
let restoring: Promise<boolean> | null = null
let restoreBegan = Number.POSITIVE_INFINITY
/** The token of the person whose profile is kept: another tab may sign in somebody else. */
let keptFor: string | null = null
/** Counts the changes: an answer that was asked for before one may not know of it. */
let changes = 0

const hasValidToken = () => !!window.AuthUtils?.isTokenValid(storedToken())

/** One attempt for everybody who asks meanwhile, and one only until there was a valid token again. */
function restoreOnce(): Promise<boolean> {
  if (!restoring && ProfileCache._sessionRestoreAttempted) return Promise.resolve(false)
  restoring ??= ProfileCache._tryRestoreSession().finally(() => {
    restoring = null
  })
  return restoring
}

/** A session is kept until the backend refuses it: without an answer it may still be good. */
const isUndecided = () => isUnanswered(restoreBegan) && !!(storedToken() || storedRefreshToken())

async function fetchProfile(skipAuthRedirect: boolean, isRetry = false): Promise<OwnProfile | null> {
  const token = storedToken()
  const known = changes
  const fail = (detail: string) => {
    ProfileCache._lastFailedAt = Date.now()
    if (!skipAuthRedirect) ProfileCache._handleAuthFailure(detail)
    return null
  }
  if (!token) return fail('No token')
  try {
    const reply = await fetchWithin(FETCH_LIMIT, `${ProfileCache.getAPI()}/api/profile/me`, {
      credentials: 'include',
      headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
    })
    if (reply.status === 401) {
      const detail = await detailOf(reply)
      const outcome = await afterRefusal(token, !isRetry && !isOver(detail))
      if (outcome === 'unanswered') throw new TimedOut('The session could not be renewed')
      if (outcome === 'over') ProfileCache._refusedToken = token
      if (outcome === 'again' && !isRetry) return fetchProfile(skipAuthRedirect, true)
      return outcome === 'over' ? fail(detail) : null
    }
    if (!reply.ok) {
      console.error('[ProfileCache] API error:', reply.status)
      return null
    }
    const profile: OwnProfile = await jsonWithin(FETCH_LIMIT, reply)
    // Somebody else may be signed in by now.
    if (!storedToken() || !samePerson(token, storedToken())) return null
    if (known !== changes) return ProfileCache.getProfile({ skipAuthRedirect })
    ProfileCache.updateCache(profile)
    if (profile.onboarding_completed && !localStorage.getItem(sessionKeys.onboardingCompleted))
      localStorage.setItem(sessionKeys.onboardingCompleted, '1')
    return profile
  } catch (error) {
    console.error('[ProfileCache] Network error:', error)
    if (storedToken() === token) ProfileCache._lastFailedAt = Date.now()
    return null
  }
}

const ProfileCache: ProfileCacheModule = {
  _cache: null,
  _cacheTimestamp: null,
  _fetchPromise: null,
  _redirecting: false,
  _sessionRestoreAttempted: false,
  _lastFailedAt: null,
  _refusedToken: null,
  CACHE_TTL: 300_000,
  NEGATIVE_CACHE_TTL: 30_000,

  getAPI: () => apiBase('local'),
  isCacheValid() {
    const { _cache, _cacheTimestamp, CACHE_TTL } = ProfileCache
    if (!_cache || _cacheTimestamp === null || !samePerson(keptFor, storedToken())) return false
    return Date.now() - _cacheTimestamp < CACHE_TTL
  },

  async getProfile({ forceRefresh = false, skipAuthRedirect = false } = {}) {
    if (!forceRefresh) {
      if (ProfileCache.isCacheValid()) return ProfileCache._cache
      const { _lastFailedAt, NEGATIVE_CACHE_TTL } = ProfileCache
      if (_lastFailedAt !== null && Date.now() - _lastFailedAt < NEGATIVE_CACHE_TTL) return null
    }
    if (!hasValidToken() && !(await restoreOnce())) {
      if (isUndecided()) {
        ProfileCache._sessionRestoreAttempted = false
        ProfileCache._lastFailedAt = Date.now()
      } else if (!skipAuthRedirect) ProfileCache._handleAuthFailure('Token expired')
      return null
    }
    ProfileCache._sessionRestoreAttempted = false
    if (ProfileCache._fetchPromise) return ProfileCache._fetchPromise
    const fetching = ProfileCache._fetchProfile(skipAuthRedirect).finally(() => {
      if (ProfileCache._fetchPromise === fetching) ProfileCache._fetchPromise = null
    })
    ProfileCache._fetchPromise = fetching
    return fetching
  },
  _fetchProfile: (skipAuthRedirect = false) => fetchProfile(skipAuthRedirect),

  async _tryRestoreSession() {
    ProfileCache._sessionRestoreAttempted = true
    restoreBegan = Date.now()
    // The refresh token comes first: a phone's web view may keep the cookie back.
    const canRefresh = !!storedToken() && !!storedRefreshToken()
    if (canRefresh) await window.ApiUtils?.refreshToken()
    if (hasValidToken()) return true
    // After a refusal, the cookie has been asked as well.
    if (canRefresh && window.ApiUtils && !isUnanswered(restoreBegan)) return false
    const auth = window.AuthUtils
    const session = await auth?.restoreSession().catch(() => null)
    if (!auth || !session?.success || !session.token) return hasValidToken()
    auth.setStoredToken(session.token)
    auth.authed = true
    return true
  },

  async ensureAuthenticated() {
    restoreBegan = Date.now()
    await window.AuthUtils?.initializeAuth()
    ProfileCache._sessionRestoreAttempted = true
    // A page starts, or is tried again: what failed a moment ago may be well by now.
    ProfileCache._lastFailedAt = null
    return ProfileCache.getProfile()
  },

  async getUserLocation() {
    const { latitude, longitude } = (await ProfileCache.getProfile()) ?? {}
    return latitude && longitude ? { latitude, longitude } : SOMEWHERE
  },

  clearCache() {
    changes++
    ProfileCache._cache = null
    ProfileCache._cacheTimestamp = null
    ProfileCache._fetchPromise = null
    ProfileCache._sessionRestoreAttempted = false
    ProfileCache._lastFailedAt = null
  },
  updateCache(profile) {
    if (!profile) return
    ProfileCache._cache = profile
    ProfileCache._cacheTimestamp = Date.now()
    keptFor = storedToken()
    window.dispatchEvent(new CustomEvent('lu:profile-read', { detail: profile }))
  },
  resetRedirectFlag() {
    ProfileCache._redirecting = false
  },
  _handleAuthFailure(detail = '') {
    if (ProfileCache._redirecting || window.ApiUtils?.isAuthHandoffInFlight()) return
    ProfileCache._redirecting = true
    leaveRefused({ detail })
  },
}

window.ProfileCache = ProfileCache
atSessionEnd(() => ProfileCache.clearCache())
// What failed for want of a network is worth another try.
window.addEventListener('lu:network-online', () => {
  ProfileCache._lastFailedAt = null
})
