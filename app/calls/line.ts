import type { Connection } from '#core/globals/realtime.ts'
import type { CallAnswer, CallEnd, CallId, CallSignal } from '#core/records/calls.ts'

interface Sent {
  answer_call: CallAnswer
  webrtc_signal: CallSignal
  end_call: CallEnd
}

let connection: Connection | null = null
/** What the other side has to hear as soon as the connection stands again. */
let waiting: { event: keyof Sent; payload: Sent[keyof Sent] }[] = []

export const isBound = (to = connection) => !!to && to === connection
export const isConnected = () => !!connection?.connected
export function bindLine(to: Connection) {
  connection = to
}
export function renewLine() {
  connection?.disconnect()
  connection?.connect()
}

/**
 * The client library's own buffer is never used: it would send these events whatever has become of the call, and of
 * the person, in the meantime.
 */
export function tell<Event extends keyof Sent>(event: Event, payload: Sent[Event]) {
  if (isConnected()) connection?.emit(event, payload)
  else waiting.push({ event, payload })
}
export const tellSignal = (call_id: CallId, type: CallSignal['type'], data: CallSignal['data']) =>
  tell('webrtc_signal', { call_id, type, data } as CallSignal)

/** Only for what makes sense now or never. */
export function tellNow(event: string, payload: unknown): boolean {
  const can = isConnected()
  if (can) connection?.emit(event, payload)
  return can
}

export function tellWaiting() {
  for (const { event, payload } of waiting.splice(0)) tell(event, payload as never)
}

/** When a call is over, the other side still has to hear that, and nothing else. */
export function dropWaiting() {
  waiting = waiting.filter(
    ({ event, payload }) => event === 'end_call' || (payload as CallAnswer).action === 'reject',
  )
}
export function forgetWaiting() {
  waiting = []
}
