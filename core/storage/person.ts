/** Beginnings of local storage keys. What follows is the id of the signed-in person. */
export const personKeys = {
  /** Likes and passes that the backend hasn't confirmed yet, as JSON. */
  unsentDecisions: 'lu:unsent-decisions:',
} as const
