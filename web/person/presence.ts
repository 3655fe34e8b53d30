/*
 * Picks one person's changes out of the realtime status events and passes them on as a plain yes
 * or no. Either id is enough for a match, since a caller may know only one of them.
 */
import type { UserStatusChange } from '#core/records/discovery.ts'
import { listenWhenConnected } from '../realtime/when-connected.ts'

/** Follows whether that person is online; returns what ends it. */
export function bindPresenceListener(
  userId: unknown,
  profileSecureId: string | undefined,
  tell: (online: boolean) => void,
): () => void {
  // Ids are compared as text, so 7 matches "7"; a missing id matches nobody.
  const id = userId == null ? undefined : String(userId)
  return listenWhenConnected({
    user_status_changed(change?: UserStatusChange | null) {
      if (!change) return
      const isTheirs =
        (id !== undefined && String(change.user_id) === id) ||
        (!!profileSecureId && change.profile_secure_id === profileSecureId)
      // Somebody in a call counts as online.
      if (isTheirs) tell(change.online === true || change.status === 'online' || change.status === 'in_call')
    },
  })
}
