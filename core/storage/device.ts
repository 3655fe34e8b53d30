/** Keys of local storage that belong to the device: they survive a sign-out. */
export const deviceKeys = {
  theme: 'theme',
  textScale: 'textScale',
  haptics: 'haptics_enabled',
  /** Version of the cookie policy that the visitor last answered. */
  cookieAnswer: 'lu_consent_version',
} as const
