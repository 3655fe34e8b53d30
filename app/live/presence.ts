import { atSessionEnd } from '#core/page/session-end.ts'
import type { ClientEvents } from '#core/records/events.ts'
import type { LiveSessionId } from '#core/records/live.ts'
import { useSocket } from '../realtime/useSocket.ts'

/** Milliseconds for which coming and going waits for a lost connection. After that it is no longer true. */
const WAITS = 10_000

type Presence = 'live:join' | 'live:leave' | 'live:preview_join' | 'live:preview_leave'

/** What still waits. Whoever signs in next has neither come nor gone. */
const waiting = new Set<() => void>()
atSessionEnd(() => {
  for (const forget of waiting) forget()
})

/** Tells the room now, or as soon as the connection stands again. What waits goes out in the order of the calls. */
function tell(event: Presence, session_id: LiveSessionId) {
  const { isConnected, emit, on, off } = useSocket()
  const payload: ClientEvents[Presence] = { session_id }
  if (isConnected()) return void emit(event, payload)
  const forget = () => {
    clearTimeout(timer)
    off('connect', send)
    waiting.delete(forget)
  }
  const send = () => {
    forget()
    emit(event, payload)
  }
  const timer = setTimeout(forget, WAITS)
  waiting.add(forget)
  on('connect', send)
}

export const emitJoin = (id: LiveSessionId) => tell('live:join', id)
export const emitLeave = (id: LiveSessionId) => tell('live:leave', id)
export const emitPreviewJoin = (id: LiveSessionId) => tell('live:preview_join', id)
export const emitPreviewLeave = (id: LiveSessionId) => tell('live:preview_leave', id)
