/** Keys of local storage that belong to the device: they survive a sign-out. */
export const deviceKeys = {
  theme: 'theme',
  textScale: 'textScale',
  haptics: 'haptics_enabled',
} as const
