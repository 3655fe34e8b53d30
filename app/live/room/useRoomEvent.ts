import type { HeardEvents, Listener } from '#core/globals/realtime.ts'
import { isSameSession } from '#core/live/same-session.ts'
import type { LiveNotice, LiveSessionId } from '#core/records/live.ts'
import { useSocketEvent } from '../../realtime/useSocket.ts'

/** Events that say which session they are about. */
type RoomEvent = {
  [Name in keyof HeardEvents]: HeardEvents[Name] extends LiveNotice ? Name : never
}[keyof HeardEvents]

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
