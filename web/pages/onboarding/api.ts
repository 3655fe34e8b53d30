/*
 * Sends the onboarding steps to the backend. Whatever changes the profile, the settings or the
 * photos passes through one helper that clears the cached profile afterwards.
 */
import { fetchOwnProfile, sendOwnProfile, uploadPhoto as upload } from '#core/profile/api.ts'
import type {
  OnboardingAboutYouStep,
  OnboardingPreferencesStep,
  OnboardingProfileStep,
} from '#core/records/onboarding.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { saveSettings } from '#core/settings/api.ts'
import { pictureOnly } from '#ui/images.ts'

async function noted(saving: Promise<unknown>) {
  // A failed save throws here: the cache stays and the caller gets the error.
  await saving
  window.ProfileCache?.clearCache()
}

type Changes = OnboardingProfileStep & OnboardingAboutYouStep & Pick<OwnProfile, 'onboarding_completed'>
export const saveProfile = (changes: Partial<Changes>) => noted(sendOwnProfile(changes))
export const savePreferences = (preferences: Partial<OnboardingPreferencesStep>) =>
  noted(saveSettings(preferences))

/**
 * A missing profile or photo list counts as 0, but a failed request still rejects.
 */
export const countPhotos = async () => (await fetchOwnProfile())?.photos?.length ?? 0

export const uploadPhoto = async (photo: File) => noted(upload(await pictureOnly(photo), true))
