import type { Connection } from '#core/globals/realtime.ts'
import type { UserStatusChange } from '#core/records/discovery.ts'

/** Milliseconds between the looks for a connection, which may come up after the card has opened. */
const PAUSE = 500
const RETRIES = 10

/** Follows whether that person is online; returns what ends it. */
export function bindPresenceListener(
  userId: unknown,
  profileSecureId: string | undefined,
  tell: (online: boolean) => void,
): () => void {
  const id = userId == null ? undefined : String(userId)
  let connection: Connection | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  const hear = (change?: UserStatusChange | null) => {
    if (!change) return
    const isTheirs =
      (id !== undefined && String(change.user_id) === id) ||
      (!!profileSecureId && change.profile_secure_id === profileSecureId)
    if (isTheirs) tell(change.online === true || change.status === 'online' || change.status === 'in_call')
  }
  const connect = (retries: number) => {
    connection = window.GlobalSocketManager?.socket ?? undefined
    if (connection) connection.on('user_status_changed', hear)
    else if (retries) timer = setTimeout(connect, PAUSE, retries - 1)
  }
  connect(RETRIES)

  return () => {
    clearTimeout(timer)
    try {
      connection?.off('user_status_changed', hear)
    } catch {}
  }
}
