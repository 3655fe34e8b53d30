/** Keys of local storage that a registration uses. */
export const registrationKeys = {
  /** The last step that the site showed on this device, "1" to "5". */
  progress: 'regProgress',
  /** Birthday that somebody signed up with, "1990-04-07", until the onboarding has saved their age. */
  birthday: 'reg_birthday',
  /** Until when the code last sent to a phone is good, and until when no other is sent: milliseconds since the epoch. */
  phoneCodeEnd: 'phone_otp_timer_end',
  phoneResendEnd: 'phone_resend_timer_end',
  /** Where that code went: "FR-612345678". */
  phoneSentTo: 'phone_otp_phone',
} as const

/** Keys of per-tab storage that the steps of a registration hand on. */
export const registrationTabKeys = {
  /** The address that a registration in steps began with. */
  email: 'registrationEmail',
  /** What somebody has just opened an account with. */
  newEmail: 'newUserEmail',
  newNickname: 'newUserNickname',
  justRegistered: 'justRegistered',
  /** The address whose registration was left without an answer: its account may be there all the same. */
  unanswered: 'registrationUnanswered',
} as const
