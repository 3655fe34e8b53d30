import type { OwnProfile } from '#core/records/profile.ts'
import { useToast } from '#ui/useToast.ts'

/** Milliseconds: long enough to read what to do instead. */
const READ = 6000

/** Whether the account has a password; one that was made through Google, Facebook or Apple may lack it. */
export const hasPassword = (profile: OwnProfile | null): boolean => profile?.has_password !== false

/** Says why something that needs the password can't begin, and what to do instead. */
export const explainPassword = (instead: string) =>
  useToast().show(`This account uses social sign-in and has no password. ${instead}`, 'info', READ)

export const SET_ONE = 'Use "Forgot password" on the login screen to set one first.'
