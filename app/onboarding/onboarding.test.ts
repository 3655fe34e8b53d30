/*
 * Checks the onboarding logic without a screen: how a profile fills the answers, what counts as
 * missing, what each step sends, and what saving does with the values in localStorage. The first
 * tests call plain functions on an answers object; those on saving go through stubs of ApiUtils
 * and ProfileCache.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import {
  aboutYouStep,
  blankAnswers,
  fillIn,
  missing,
  preferencesStep,
  profileStep,
  setRange,
} from './answers.ts'
import { repeatCompletion, saveProfile } from './saving.ts'

/**
 * Typed values go in before fillIn runs, as when somebody types while the profile is still on its
 * way.
 */
const filledFrom = (profile: Partial<OwnProfile>, typed = {}) => {
  const answers = Object.assign(blankAnswers(), typed)
  fillIn(answers, profile as OwnProfile)
  return answers
}

// Values equal to the defaults 18, 99 and 50 don't count as limits. A maximum age of 40 alone sets
// the range, with 18 filled in below it. 'Other' gets the label of the first option with that
// value, and 'Non-binary', being no option's value, gets none.
test.each([
  [
    { min_age: 18, max_age: 99, max_distance: 50 },
    { rangeSet: false, limitSet: false },
  ],
  [
    { max_age: 40, max_distance: 10 },
    { rangeSet: true, minAge: 18, limitSet: true },
  ],
  [{ gender: 'Other' as const }, { gender: 'Other', genderLabel: 'Non-binary' }],
  [{ gender: 'Non-binary' as const }, { gender: 'Non-binary', genderLabel: '' }],
  [{ looking_for: 'Marriage' }, { lookingFor: 'Marriage' }],
])('a profile with %j', (profile, answers) => expect(filledFrom(profile)).toMatchObject(answers))

test('what was typed before the profile came stays', () =>
  expect(filledFrom({ nick_name: 'Lea Sommer', bio: 'Old' }, { nickname: 'Lea' })).toMatchObject({
    nickname: 'Lea',
    bio: 'Old',
  }))

test('a gender that is no longer on offer is asked for again', () => {
  const answers = filledFrom(
    { gender: 'Non-binary', looking_for: 'Friendship' },
    { birthday: { year: 1994, month: 5, day: 17 } },
  )
  // The birthday is whole and the wish is filled in, so only the empty label can stop this step.
  expect(missing[2](answers)).toBe('Please select your gender identity')
})

test('only what was said is sent', () => {
  const answers = blankAnswers()
  Object.assign(answers, { nickname: ' Lea ', bio: '  ', gender: 'Female', lookingFor: 'Friendship' })
  expect(profileStep(answers)).toEqual({ nick_name: 'Lea' })
  // The birthday is blank, so ageFrom gives null and the key age is left out altogether.
  expect(aboutYouStep(answers)).toEqual({ gender: 'Female', looking_for: 'Friendship' })
  answers.interestedIn = 'Both'
  expect(preferencesStep(answers)).toEqual({ preferred_gender: 'Both' })
  // Both ends are now 99, so setRange moves the lower one to 98 and marks the range as set; before
  // that it would not be sent.
  answers.minAge = 99
  setRange(answers)
  expect(preferencesStep(answers)).toEqual({ preferred_gender: 'Both', min_age: 98, max_age: 99 })
})

const put = vi.fn()
beforeEach(() => {
  localStorage.clear()
  put.mockReset().mockResolvedValue({})
  vi.stubGlobal('ApiUtils', { put, get: async () => ({}) })
})

test('a birthday is forgotten with any age that was saved, and with none that was not', async () => {
  localStorage.setItem('reg_birthday', '1994-05-17')
  await saveProfile({ nick_name: 'Lea' })
  // Fails a single time; the next save succeeds again.
  put.mockRejectedValueOnce(new Error('offline'))
  await saveProfile({ age: 32 }).catch(() => {})
  expect(localStorage.getItem('reg_birthday')).toBe('1994-05-17')
  await saveProfile({ age: 32 })
  expect(localStorage.getItem('reg_birthday')).toBeNull()
})

// The completion is sent again only when the flag is stored, the age is verified and the profile
// is not yet completed.
test.each([
  ['1', { age_verified: true, onboarding_completed: false }, 1],
  ['1', { age_verified: true, onboarding_completed: true }, 0],
  ['1', { age_verified: false, onboarding_completed: false }, 0],
  ['', { age_verified: true, onboarding_completed: false }, 0],
])('the end is told again: %s, %j', async (flag, profile, times) => {
  if (flag) localStorage.setItem('onboarding_completed', flag)
  vi.stubGlobal('ProfileCache', { getProfile: async () => profile, clearCache() {} })
  // The flag is stored before this, so the first row also shows that it survives the end of a
  // session.
  tellSessionEnded()
  await repeatCompletion()
  expect(put).toHaveBeenCalledTimes(times)
})
