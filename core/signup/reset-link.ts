/** What to say of a link for a new password that is refused, when an earlier attempt with it was left without an answer. */
export const SAVED_PERHAPS =
  'Your new password may have been saved just now, before the connection was lost. Try to sign in with it first.'
