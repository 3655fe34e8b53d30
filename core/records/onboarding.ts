/** What each step of the onboarding sends of the profile or the settings. */
export interface OnboardingProfileStep {
  nick_name: string
  /** Left out when nothing was written, so that an earlier text stays. */
  bio?: string
}

export interface OnboardingAboutYouStep {
  /** The date of birth itself is never sent. */
  age?: number
  gender: string
  looking_for: string
}

export interface OnboardingPreferencesStep {
  preferred_gender: string
  min_age?: number
  max_age?: number
  /** Miles. */
  max_distance?: number
}
