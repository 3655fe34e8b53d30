import { sessionKeys } from '#core/storage/session.ts'
import { within } from '#core/time/within.ts'
import { fetchDismissedTips } from '#core/tips/api.ts'
import { profileModule } from '../boot/shared-modules.ts'
import { loadScript } from '../boot/shared-scripts.ts'
import { whoIsHere } from '../session/who-is-here.ts'
import { seedDismissedTips, useEducationTips } from '../tips/useEducationTips.ts'

/** Milliseconds for one question to the backend, and for the whole choice. */
const ONE_READ = 3500
const ALL = 6000

/** Slow or failed reads count as nothing read. */
const read = <T>(reading: Promise<T>) =>
  within(
    ONE_READ,
    reading.catch(() => undefined),
  )

/** New terms hold for people, too, who have gone elsewhere by the time this is known, or start the app anew. */
export const NEW_TERMS = '/accept-terms'

/** Where somebody lands after signing in: the first step that the person still has to take, or `fallback`. */
export async function resolvePostLoginRoute(fallback = '/explorer'): Promise<string> {
  try {
    return (await within(ALL, firstStep())) ?? fallback
  } catch {
    return fallback
  }
}

async function firstStep(): Promise<string | undefined> {
  const person = whoIsHere()
  const [profile, tips] = await Promise.all([read(readProfile()), read(fetchDismissedTips())])
  // Somebody else may have signed in meanwhile: what was read is not about that person.
  if (person !== whoIsHere()) return

  if (tips) seedDismissedTips(tips)
  if (!profile) return
  // The device may still hold it from somebody else, which would spare this person the onboarding.
  if (!profile.onboarding_completed) localStorage.removeItem(sessionKeys.onboardingCompleted)
  if (profile.needs_tos_acceptance) return NEW_TERMS
  if (!profile.onboarding_completed) return '/onboarding'
  localStorage.setItem(sessionKeys.onboardingCompleted, '1')
  if (tips && !useEducationTips().isDismissed('safety_primer')) return '/safety-primer'
}

async function readProfile() {
  const person = whoIsHere()
  if (!window.ProfileCache) await loadScript(profileModule)
  const profile = await window.ProfileCache?.getProfile()
  if (profile && person === whoIsHere()) noteTerms(!!profile.needs_tos_acceptance)
  return profile
}

/** The way into the app stays closed as long as this stands. */
export function noteTerms(areNeeded: boolean) {
  if (areNeeded) localStorage.setItem(sessionKeys.termsNeeded, '1')
  else localStorage.removeItem(sessionKeys.termsNeeded)
}
