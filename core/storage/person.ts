/** Beginnings of local storage keys. What follows is the id of the signed-in person. */
export const personKeys = {
  /** A like or pass that the backend hasn't confirmed yet, as JSON. A colon and the other person's id follow. */
  unsentDecisions: 'lu:unsent-decisions:',
} as const
