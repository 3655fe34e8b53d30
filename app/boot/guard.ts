import type { RouteLocationNormalized, RouteLocationRaw } from 'vue-router'
import { readClaims } from '#core/page/token-clock.ts'
import { keepWantedPlace, takeWantedPlace } from '#core/page/wanted-place.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { within } from '#core/time/within.ts'
import { personal } from '../session/personal.ts'
import { renewSession } from '../session/renew-session.ts'
import { whoIsHere } from '../session/who-is-here.ts'

/** Steps that come before the app itself: nobody is sent on from them to onboarding or the safety primer. */
const preAppRoutes = ['onboarding', 'allow-location', 'accept-terms', 'safety-primer', 'scam-education']

/**
 * Milliseconds that a tap waits for the session's renewal, and those for which nobody waits again after that. The screen
 * opens then, and a refusal that comes later leads from there to the sign-in.
 */
const LONGEST = 1000
const SPARED = 30_000
/** When somebody last waited in vain. */
let waitedAt = 0
const isSpared = () => Date.now() - Math.max(waitedAt, window.AuthUtils?._unansweredAt ?? 0) < SPARED

/** Milliseconds that a navigation waits for the profile, where nothing else tells whether somebody is new. */
const PROFILE_LIMIT = 3500

let renewing = 0
/** Whether a navigation waits for the session's renewal. */
export const isRenewing = () => renewing > 0

async function renew(): Promise<boolean> {
  renewing++
  const began = Date.now()
  try {
    return await renewSession(isSpared() ? 0 : LONGEST)
  } finally {
    if (Date.now() - began >= LONGEST) waitedAt = Date.now()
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
  const person = whoIsHere()
  // Access tokens run out long before their session does.
  if (!hasValidSession() && !(await renew())) {
    // Everybody arrives there anyway.
    if (target.name !== 'explorer') keepWantedPlace(target.fullPath, person)
    if (localStorage.getItem(sessionKeys.launchedBefore))
      return { name: 'login', query: { return: target.fullPath } }
    localStorage.setItem(sessionKeys.launchedBefore, '1')
    return { name: 'welcome' }
  }
  if (localStorage.getItem(sessionKeys.termsNeeded))
    return target.name === 'accept-terms' ? undefined : { name: 'accept-terms' }
  if (requiresAdmin && isKnownAsNoAdmin()) return { name: 'explorer' }
  if (preAppRoutes.includes(String(target.name))) return
  if (await isNewcomer()) return { name: 'onboarding' }
  if (lacksSafetyPrimer()) return { name: 'safety-primer' }
  // Nothing is left to do before it. Whoever has asked for something else by now gets that.
  const wanted = takeWantedPlace(whoIsHere())
  if (target.name === 'explorer') return wanted
}

/** When the profile could last not be read. */
const unreadAt = personal(() => 0)

/** Only a profile that says so leads to the first steps. One that can't be read may be an old member's. */
async function isNewcomer(): Promise<boolean> {
  const isThrough = () => !!localStorage.getItem(sessionKeys.onboardingCompleted)
  if (isThrough() || Date.now() - unreadAt.value < SPARED) return false
  const reading = window.ProfileCache?.getProfile({ skipAuthRedirect: true }).catch(() => null)
  const profile = await within(PROFILE_LIMIT, reading)
  if (!profile) unreadAt.value = Date.now()
  return !!profile && !profile.onboarding_completed && !isThrough()
}

function isKnownAsNoAdmin(): boolean {
  try {
    return !!window.ProfileCache?.isCacheValid() && window.ProfileCache._cache?.is_admin === false
  } catch {
    return false
  }
}

/** Nobody knows before the person's list has come. */
function lacksSafetyPrimer(): boolean {
  try {
    const tips = localStorage.getItem(sessionKeys.dismissedTips)
    return tips !== null && !JSON.parse(tips).includes('safety_primer')
  } catch {
    return false
  }
}
