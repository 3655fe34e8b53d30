/*
 * Holds the onboarding answers and what is worked out from them: the words to send, the age and
 * the completeness of the profile. Choices are keyed by the words shown, with the service's words
 * as values. The way back takes the last match, so "Other" comes back as Other and not as
 * Non-binary, and an unknown word stays as it is.
 */
import { joiningAge, type TypedBirthday } from '#core/signup/birthday.ts'

/** What is sent for each choice. */
export const genders: Record<string, string> = {
  Man: 'Male',
  Woman: 'Female',
  'Non-binary': 'Other',
  Other: 'Other',
}
export const interests: Record<string, string> = {
  Men: 'Male',
  Women: 'Female',
  Both: 'Both',
  Everyone: 'Everyone',
}
export const wishes = ['Long-term relationship', 'Short-term fun', 'Friendship']

/** What the service's word for a gender is called here. */
export const genderChoice = (sent: string) =>
  Object.keys(genders).findLast(choice => genders[choice] === sent) ?? sent

/** Everything that somebody says of themselves on this page. */
export const blankAnswers = () => ({
  nickname: '',
  bio: '',
  birthDay: '' as number | '',
  birthMonth: '' as number | '',
  birthYear: '' as number | '',
  gender: '',
  lookingFor: '',
  interestedIn: '',
  minAge: 18,
  maxAge: 45,
  /** Miles. */
  distance: 50,
})
/**
 * Derived from the blank answers, so a new field needs its starting value there.
 */
export type Answers = ReturnType<typeof blankAnswers>

export const birthdayOf = ({ birthYear, birthMonth, birthDay }: Answers): TypedBirthday => ({
  year: birthYear,
  month: birthMonth,
  day: birthDay,
})
export const calculatedAge = (answers: Answers, now?: Date) => joiningAge(birthdayOf(answers), now)

/** How complete a profile is, from 0 to 100. */
export const completenessScore = ({ nickname, bio, gender, lookingFor }: Answers, hasPhoto: boolean) =>
  (hasPhoto ? 40 : 0) +
  (nickname.trim().length >= 2 ? 20 : 0) +
  (bio.trim().length >= 20 ? 20 : 0) +
  (gender ? 10 : 0) +
  (lookingFor ? 10 : 0)

/**
 * Highest first, because completenessLevel takes the first entry whose limit is reached.
 */
const levels = [
  { from: 60, level: 'elite', label: 'Elite', icon: 'stars' },
  { from: 30, level: 'sprout', label: 'Sprout', icon: 'local_florist' },
  { from: 0, level: 'seed', label: 'Seed', icon: 'eco' },
] as const
/**
 * A score of 59 misses 60 and gives Sprout, and 30 is just enough for it. The entry from 0 catches
 * the rest, so there is a match for each score from 0 to 100.
 */
export const completenessLevel = (score: number) => levels.find(({ from }) => score >= from)!
