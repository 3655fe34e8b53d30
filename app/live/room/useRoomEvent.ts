import type { HeardEvents, Listener } from '#core/globals/realtime.ts'
import type { LiveNotice, LiveSessionId } from '#core/records/live.ts'
import { useSocketEvent } from '../../realtime/useSocket.ts'

/** Events that say which session they are about. */
type RoomEvent = {
  [Name in keyof HeardEvents]: HeardEvents[Name] extends LiveNotice ? Name : never
}[keyof HeardEvents]

/** Ids are compared as text: a page may only know the one in its address. */
export const isSameSession = (one: LiveSessionId | undefined, other: LiveSessionId | undefined): boolean =>
  one !== undefined && String(one) === String(other)

/** Listens to what is told about one room, as long as that is open. */
export function useRoomEvent<Name extends RoomEvent>(
  id: LiveSessionId,
  event: Name,
  listener: Listener<Name>,
) {
  useSocketEvent(event, payload => {
    if (isSameSession(id, (payload as LiveNotice | undefined)?.session_id)) listener(payload)
  })
}
