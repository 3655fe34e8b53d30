import type { RouteLocationNormalized, RouteLocationRaw } from 'vue-router'
import { readClaims } from '#core/session/claims.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { renewSession } from '../session/renew-session.ts'

/** Steps that come before the app itself: nobody is sent on from them to onboarding or the safety primer. */
const preAppRoutes = ['onboarding', 'allow-location', 'accept-terms', 'safety-primer', 'scam-education']

/** Milliseconds for which nobody waits again for a backend that has just failed to answer. */
const SPARED = 30_000
const isSpared = () => Date.now() - (window.AuthUtils?._unansweredAt ?? 0) < SPARED

let renewing = 0
/** Whether a navigation waits for the session's renewal. */
export const isRenewing = () => renewing > 0

async function renew(): Promise<boolean> {
  renewing++
  try {
    return await renewSession(isSpared() ? 0 : undefined)
  } finally {
    renewing--
  }
}

/** Whether a token that hasn't run out is stored. One that can't be read is thrown away. */
export function hasValidSession(): boolean {
  const token = localStorage.getItem(sessionKeys.accessToken)
  if (!token) return false
  const claims = readClaims(token)
  if (!claims) localStorage.removeItem(sessionKeys.accessToken)
  return !!claims?.exp && claims.exp > Date.now() / 1000
}

/** Sends a navigation elsewhere when the target isn't open to this person yet. Every navigation passes here. */
export async function authGuard(target: RouteLocationNormalized): Promise<RouteLocationRaw | undefined> {
  const { auth, skipAuthRedirect, requiresAdmin } = target.meta
  if (auth === false) return hasValidSession() && !skipAuthRedirect ? { name: 'explorer' } : undefined
  // Access tokens run out long before their session does.
  if (!hasValidSession() && !(await renew())) {
    if (localStorage.getItem(sessionKeys.launchedBefore))
      return { name: 'login', query: { return: target.fullPath } }
    localStorage.setItem(sessionKeys.launchedBefore, '1')
    return { name: 'welcome' }
  }
  if (requiresAdmin && isKnownAsNoAdmin()) return { name: 'explorer' }
  if (preAppRoutes.includes(String(target.name))) return
  if (!localStorage.getItem(sessionKeys.onboardingCompleted)) return { name: 'onboarding' }
  if (lacksSafetyPrimer()) return { name: 'safety-primer' }
}

function isKnownAsNoAdmin(): boolean {
  try {
    return !!window.ProfileCache?.isCacheValid() && window.ProfileCache._cache?.is_admin === false
  } catch {
    return false
  }
}

function lacksSafetyPrimer(): boolean {
  try {
    return !JSON.parse(localStorage.getItem(sessionKeys.dismissedTips) ?? '[]').includes('safety_primer')
  } catch {
    return false
  }
}
