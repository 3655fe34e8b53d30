/*
 * Starts the home page: it makes sure of the profile, sends whoever still needs onboarding there,
 * and otherwise fills the state and loads the parts. `start` holds `loading` for the whole run and
 * can be called again, as it clears the failure of the page first.
 */
import type { OwnProfile } from '#core/records/profile.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { goTo } from '#web/navigation/go-to.ts'
import { loadNearbyPartiesData, loadNextDate, loadRecentActivity, loadUserDataFromCache } from './load.ts'
import { state } from './state.ts'

/** Who has finished it elsewhere isn't asked again: that is in the storage by now. */
const needsOnboarding = ({ onboarding_completed }: OwnProfile) =>
  !localStorage.getItem(sessionKeys.onboardingCompleted) &&
  (onboarding_completed === false || localStorage.getItem(sessionKeys.onboardingNeeded) === '1')

async function begin() {
  const profile = await window.ProfileCache?.ensureAuthenticated()
  if (!profile) {
    // Otherwise the sign-in is on its way.
    state.failed.page = !window.ProfileCache?._redirecting
    return
  }
  if (needsOnboarding(profile)) return goTo('onboarding')
  await window.HeaderComponent?.ensureLoaded()
  loadUserDataFromCache(profile)
  // The parts catch their own errors, so one that fails neither rejects this nor stops the others.
  await Promise.all([loadRecentActivity(), loadNextDate(), loadNearbyPartiesData()])
}

export async function start() {
  state.loading = true
  state.failed.page = false
  try {
    await begin()
  } catch (error) {
    console.error('Home page init error:', error)
    // Once the person is known, the page stays up despite the error.
    state.failed.page = !state.isKnown
  } finally {
    state.loading = false
  }
}
