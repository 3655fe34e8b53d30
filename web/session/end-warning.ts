// By itself, since whoever only asks this needn't bring along how a session ends.

/** Why a session ended, as far as people should know. Only a refusal that names another sign-in blames one. */
export function warningFor(detail: string): string | undefined {
  if (detail.includes('logged in elsewhere'))
    return 'You have been logged out because you logged in from another device.'
  if (detail.includes('Session expired')) return 'Your session expired. Please sign in again.'
}

/** The backend has ended the session itself: no refresh can bring it back. */
export const isOver = (detail: string): boolean => !!warningFor(detail)
