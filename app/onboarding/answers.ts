import { BIO_LIMIT, FARTHEST, NICKNAME_LIMIT, OLDEST } from '#core/profile/onboarding.ts'
import type {
  OnboardingAboutYouStep,
  OnboardingPreferencesStep,
  OnboardingProfileStep,
} from '#core/records/onboarding.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { ADULT, ageOf, isWhole, type TypedBirthday } from '#core/signup/birthday.ts'
import { genders } from './options.ts'

/** Miles. */
const USUAL_DISTANCE = 50

/** Everything that somebody says of themselves here. */
export const blankAnswers = () => ({
  nickname: '',
  bio: '',
  birthday: { year: '', month: '', day: '' } as TypedBirthday,
  /** What is sent, and which of the options with that value is highlighted. */
  gender: '',
  genderLabel: '',
  lookingFor: '',
  interestedIn: '',
  minAge: ADULT,
  maxAge: OLDEST,
  maxDistance: USUAL_DISTANCE,
  /** Whether the age range and the distance are limits at all. */
  rangeSet: false,
  limitSet: false,
})
export type Answers = ReturnType<typeof blankAnswers>

/** Puts in what the profile says already. Whatever was typed while it was on its way stays. */
export function fillIn(answers: Answers, profile: OwnProfile): void {
  answers.nickname ||= (profile.nick_name ?? '').slice(0, NICKNAME_LIMIT)
  answers.bio ||= (profile.bio ?? '').slice(0, BIO_LIMIT)
  answers.lookingFor ||= profile.looking_for ?? ''
  if (!answers.gender) {
    answers.gender = profile.gender ?? ''
    answers.genderLabel = genders.find(({ value }) => value === answers.gender)?.label ?? ''
  }
  if (!answers.rangeSet) {
    answers.minAge = profile.min_age ?? ADULT
    answers.maxAge = profile.max_age ?? OLDEST
    answers.rangeSet = answers.minAge !== ADULT || answers.maxAge !== OLDEST
  }
  if (!answers.limitSet) {
    answers.maxDistance = profile.max_distance ?? USUAL_DISTANCE
    answers.limitSet = answers.maxDistance !== USUAL_DISTANCE
  }
}

export const ageFrom = ({ birthday }: Answers): number | null => (isWhole(birthday) ? ageOf(birthday) : null)

/** Opens the age range with values that leave room between them. */
export function setRange(answers: Answers): void {
  answers.maxAge = Math.min(answers.maxAge, OLDEST)
  if (answers.minAge >= answers.maxAge) answers.minAge = Math.max(ADULT, answers.maxAge - 1)
  answers.rangeSet = true
}
export function setLimit(answers: Answers): void {
  answers.maxDistance = Math.min(answers.maxDistance, FARTHEST)
  answers.limitSet = true
}

/** What is missing on each step, in the order in which it is asked for. */
export const missing = {
  1: (answers: Answers, hasPhoto: boolean) => {
    if (!hasPhoto) return 'Please add a profile photo to continue'
    if (answers.nickname.trim().length < 2) return 'Please add a nickname (at least 2 characters)'
  },
  2: (answers: Answers) => {
    if (!isWhole(answers.birthday)) return 'Please enter your full date of birth'
    // The profile may hold one that is no longer on offer.
    if (!answers.genderLabel) return 'Please select your gender identity'
    if (!answers.lookingFor) return "Please select what you're looking for"
  },
  3: (answers: Answers) => {
    if (!answers.interestedIn) return "Please select who you're interested in"
  },
}

export function profileStep({ nickname, bio }: Answers): OnboardingProfileStep {
  const text = bio.trim()
  return { nick_name: nickname.trim(), ...(text && { bio: text }) }
}
export function aboutYouStep(answers: Answers): OnboardingAboutYouStep {
  const age = ageFrom(answers)
  const { gender, lookingFor: looking_for } = answers
  return { ...(age !== null && age >= ADULT && { age }), gender, looking_for }
}
export function preferencesStep(answers: Answers): OnboardingPreferencesStep {
  return {
    preferred_gender: answers.interestedIn,
    ...(answers.rangeSet && { min_age: answers.minAge, max_age: answers.maxAge }),
    ...(answers.limitSet && { max_distance: answers.maxDistance }),
  }
}
