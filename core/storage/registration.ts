/** Keys of local storage that the site's registration uses. */
export const registrationKeys = {
  /** The last step shown on this device, "1" to "5". */
  progress: 'regProgress',
} as const
