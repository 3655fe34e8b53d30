/** Keys of local storage that a registration uses. */
export const registrationKeys = {
  /** The last step that the site showed on this device, "1" to "5". */
  progress: 'regProgress',
  /** Birthday that somebody signed up with, "1990-04-07", until the onboarding has saved their age. */
  birthday: 'reg_birthday',
} as const
