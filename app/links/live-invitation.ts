import { shallowPersonal } from '../session/personal.ts'

export interface LiveInvitation {
  sessionId: number
  /** Opens the private session. */
  key: string
}

/**
 * Whose link somebody has opened, until they say whether they want to join. Joining tells the host who they are, and a
 * web page can open a link, too.
 */
export const liveInvitation = shallowPersonal<LiveInvitation | null>(() => null)
