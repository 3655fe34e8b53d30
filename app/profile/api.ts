import type { OnboardingAboutYouStep, OnboardingProfileStep } from '#core/records/onboarding.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

/** The signed-in person's own profile as it is now; `useProfile` has the one that the screens share. */
export const fetchOwnProfile = () => api.get<OwnProfile | null>('/api/profile/me')

/** Changes the given fields and leaves the others as they are. */
export const saveOwnProfile = (
  changes: Partial<OnboardingProfileStep & OnboardingAboutYouStep & Pick<OwnProfile, 'onboarding_completed'>>,
) => api.put('/api/profile/me', changes)

export function uploadOwnPhoto(photo: File) {
  const form = new FormData()
  form.append('photo', photo)
  form.append('is_primary', 'true')
  return api.upload('/api/profile/photos/me', form)
}

/** For the distances that others see. */
export const saveLocation = (latitude: number, longitude: number) =>
  api.put('/api/profile/location', { latitude, longitude })
