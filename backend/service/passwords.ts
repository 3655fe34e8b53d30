import { refuse } from '../kit.ts'

const RULES: [rule: RegExp, message: string][] = [
  [/^.{8,}$/s, 'Use at least 8 characters.'],
  [/[A-Z]/, 'Add an upper-case letter.'],
  [/[a-z]/, 'Add a lower-case letter.'],
  [/[0-9]/, 'Add a digit.'],
  [/[!@#$%^&*()_+\-=[\]{}|;:,.<>?]/, 'Add a special character.'],
  [/^(?!.*(.)\1\1)/su, 'Use no character three times in a row.'],
]

/** What a new password lacks, in words. */
export const brokenRules = (password: string): string[] =>
  RULES.filter(([rule]) => !rule.test(password)).map(([, message]) => message)

/** Refuses a new password that lacks something, or that was repeated otherwise. */
export function checkNewPassword(given: { new_password: string; confirm_password: string }) {
  const messages = brokenRules(given.new_password)
  if (given.new_password !== given.confirm_password) messages.push('The two passwords differ.')
  if (messages.length) throw refuse(422, { error: 'password_validation', messages })
}
