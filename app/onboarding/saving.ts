import { fetchOwnPhotos, saveOwnProfile, uploadPhoto as upload } from '#core/profile/api.ts'
import { photoSender } from '#core/profile/send-photo.ts'
import type {
  OnboardingAboutYouStep,
  OnboardingPreferencesStep,
  OnboardingProfileStep,
} from '#core/records/onboarding.ts'
import { registrationKeys } from '#core/storage/registration.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { pictureOnly } from '#ui/images.ts'
import { useProfile } from '../session/useProfile.ts'
import { saveSettings } from '../settings/api.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'

/** Saves part of the profile; with an age, what depends on it opens at once. */
export async function saveProfile(
  changes: Partial<OnboardingProfileStep & OnboardingAboutYouStep>,
): Promise<void> {
  await saveOwnProfile(changes)
  useProfile().clearCache()
  if (!changes.age) return
  localStorage.removeItem(registrationKeys.birthday)
  void useFeatureGates().renew()
}

export async function savePreferences(preferences: OnboardingPreferencesStep): Promise<void> {
  await saveSettings(preferences)
  useProfile().clearCache()
}

const send = photoSender(
  async photo => upload(await pictureOnly(photo), true),
  async () => (await fetchOwnPhotos()).length,
)
export async function uploadPhoto(photo: File): Promise<void> {
  await send(photo)
  await useProfile().loadProfile(true)
}

/** Lets the person into the app at once. Resolves when the backend has heard of it, or could not be told. */
export async function completeOnboarding(): Promise<void> {
  localStorage.setItem(sessionKeys.onboardingCompleted, '1')
  try {
    await saveOwnProfile({ onboarding_completed: true })
    useProfile().invalidateCache({ onboarding_completed: true })
  } catch {
    // The next start tells it again.
  }
}

/** At the start: the backend may never have heard that the onboarding is over, and would ask for it again. */
export async function repeatCompletion(): Promise<void> {
  if (!localStorage.getItem(sessionKeys.onboardingCompleted)) return
  const profile = await useProfile().loadProfile()
  // Nobody is through without a confirmed age, whatever this device remembers.
  if (profile?.age_verified && profile.onboarding_completed === false) await completeOnboarding()
}
