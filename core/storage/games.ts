/** Keys of local storage for games. */
export const gameKeys = {
  /** The running quick-match search, as JSON. */
  quickMatch: 'lu_qm_open',
} as const
