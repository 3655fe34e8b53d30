const rules = {
  length: ['8+ characters', /^.{8}/s],
  uppercase: ['Uppercase letter', /[A-Z]/],
  lowercase: ['Lowercase letter', /[a-z]/],
  number: ['Number', /[0-9]/],
  // The backend knows the same signs and no others.
  special: ['Special character', /[!@#$%^&*()_+\-=[\]{}|;:,.<>?]/],
} as const

/** What a password needs, in the order in which it is shown. */
export type PasswordRules = Record<keyof typeof rules, { met: boolean; label: string }>

export const checkPassword = (password: string) =>
  Object.fromEntries(
    Object.entries(rules).map(([name, [label, rule]]) => [name, { met: rule.test(password), label }]),
  ) as PasswordRules

/** The same sign three times or more in a row: refused, however strong the password is otherwise. */
export const repeatsSign = (password: string): boolean => /(.)\1\1/su.test(password)

/** What is still wrong with a password that was typed twice, the first thing only. Empty when nothing is. */
export function passwordObstacle(password: string, repeated: string): string {
  const lacking = Object.values(checkPassword(password)).filter(rule => !rule.met)
  if (lacking.length)
    return `Password still needs: ${lacking.map(rule => rule.label.toLowerCase()).join(', ')}`
  if (repeatsSign(password)) return 'Password can’t repeat a character 3+ times in a row'
  return password === repeated ? '' : 'Confirm password must match'
}
