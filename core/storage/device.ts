/** Keys of local storage that belong to the device: they survive a sign-out. */
export const deviceKeys = {
  theme: 'theme',
  textScale: 'textScale',
  haptics: 'haptics_enabled',
  /** "1" while the app locks itself, absent otherwise. */
  appLock: 'lu_app_lock_enabled',
  /** Seconds that this device's clock is ahead of the backend's, where that would matter. */
  clockAhead: 'lu_clock_ahead',
  /** Version of the cookie policy that the visitor last answered. */
  cookieAnswer: 'lu_consent_version',
  /** "1" once the profile's reminder to complete it was closed. */
  completeReminderClosed: 'home_complete_banner_v1',
  /** Which window does something that only one may do, and until when. What it does follows. */
  onlyOne: 'lu:only-one:',
} as const
