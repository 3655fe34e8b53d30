/** Keys of local storage for the map of people who are open to meet. */
export const findMeKeys = {
  /** "1" once the card that explains the app's map was put away. */
  hintDismissed: 'lu_findme_hint_dismissed',
} as const
