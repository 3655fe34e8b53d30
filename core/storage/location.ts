/** Keys of local storage for the device's position. */
export const locationKeys = {
  /** The last position that the device found, as JSON. */
  lastPosition: 'lu_last_position',
  /** Set once the person was told why the app asks for the position. */
  primingShown: 'location_priming_shown',
} as const
