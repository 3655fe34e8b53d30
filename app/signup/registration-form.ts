/*
 * Decides whether a registration form may be sent by testing its fields in turn and returning the
 * text for the first fault, so a later fault stays unnamed until the earlier ones are mended.
 */
import { ADULT, ageOf, isWhole, type TypedBirthday } from '#core/signup/birthday.ts'
import { isEmailAddress } from '#core/signup/email-address.ts'
import { passwordObstacle } from '#core/signup/password-rules.ts'

export const TOO_YOUNG = 'You must be at least 18 years old to join.'

export interface RegistrationForm {
  fullName: string
  email: string
  birthday: TypedBirthday
  password: string
  confirmPassword: string
  acceptsTerms: boolean
}

/** The first thing that keeps the form from being sent, and what to do about it. Empty when nothing does. */
export function obstacle(form: RegistrationForm, now = new Date()): string {
  const { fullName, email, birthday, password, confirmPassword, acceptsTerms } = form
  if (fullName.length < 2) return 'Enter your name to continue'
  if (!isEmailAddress(email)) return 'Enter a valid email address'
  // Has to precede the age test, since the year may still be empty. With 14 March 2009, `ageOf`
  // reaches 18 on 14 March 2027.
  if (!isWhole(birthday)) return 'Select your date of birth'
  if (ageOf(birthday, now) < ADULT) return 'You must be at least 18 to join'
  const fault = passwordObstacle(password, confirmPassword)
  if (fault) return fault
  return acceptsTerms ? '' : 'Check the box to agree to the Terms of Service'
}
