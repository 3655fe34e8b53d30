import { shallowPersonal } from '../session/personal.ts'
import { useSecureStorage } from '../session/useSecureStorage.ts'

/** In the secure store: the link that somebody has opened before signing in. */
export const PENDING = 'pendingLiveRedeem'

/** Whoever signs in next has opened no link. */
export const forgetLiveLink = () =>
  useSecureStorage()
    .removeItem(PENDING)
    .catch(() => {})

export interface LiveInvitation {
  sessionId: number
  /** Opens a private session; empty for a public one. */
  key: string
}

/**
 * Whose link somebody has opened, until they say whether they want to join. Joining tells the host who they are, and a
 * web page can open a link, too.
 */
export const liveInvitation = shallowPersonal<LiveInvitation | null>(() => null)
