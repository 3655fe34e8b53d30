import { service } from '#core/page/service.ts'
import { uploadPhoto as upload } from '#core/profile/api.ts'
import type {
  OnboardingAboutYouStep,
  OnboardingPreferencesStep,
  OnboardingProfileStep,
} from '#core/records/onboarding.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { pictureOnly } from '#ui/images.ts'

async function put(path: string, changes: unknown) {
  await service.put(path, changes)
  window.ProfileCache?.clearCache()
}

type Changes = OnboardingProfileStep & OnboardingAboutYouStep & Pick<OwnProfile, 'onboarding_completed'>
export const saveProfile = (changes: Partial<Changes>) => put('/api/profile/me', changes)
export const savePreferences = (preferences: Partial<OnboardingPreferencesStep>) =>
  put('/api/profile/settings/me', preferences)

export const countPhotos = async () => (await service.get<OwnProfile>('/api/profile/me')).photos?.length ?? 0

export async function uploadPhoto(photo: File) {
  await upload(await pictureOnly(photo), true)
  window.ProfileCache?.clearCache()
}
