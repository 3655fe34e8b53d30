/*
 * Decides whether the registration form may be sent, and names one obstacle at a time. `obstacle`
 * goes through name, email, age and passwords in that order, so a later fault shows only once the
 * earlier ones are mended.
 */
import { ADULT, ageOf, isWhole, type TypedBirthday } from '#core/signup/birthday.ts'
import { isEmailAddress } from '#core/signup/email-address.ts'
import { passwordObstacle } from '#core/signup/password-rules.ts'

export const TOO_YOUNG = 'You must be at least 18 to join'

export interface RegistrationForm {
  fullName: string
  email: string
  password: string
  confirmPassword: string
}

/**
 * `isWhole` comes first, so an age is only worked out from a complete birthday. `now` can be
 * passed in to fix the day.
 */
export const isAgeValid = (dob: TypedBirthday, now = new Date()): boolean =>
  isWhole(dob) && ageOf(dob, now) >= ADULT

/** The first thing that keeps the form from being sent. Empty when nothing does. */
export function obstacle(form: RegistrationForm, dob: TypedBirthday, now = new Date()): string {
  if (form.fullName.length < 2) return 'Enter your name to continue'
  if (!isEmailAddress(form.email)) return 'Enter a valid email address'
  // A birthday with a part still empty gets this answer too.
  if (!isAgeValid(dob, now)) return TOO_YOUNG
  return passwordObstacle(form.password, form.confirmPassword)
}
