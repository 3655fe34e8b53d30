import type { Connection } from '#core/globals/realtime.ts'
import type { CallNotice } from '#core/records/calls.ts'
import { useToast } from '#ui/useToast.ts'
import { receiveCall } from './answer.ts'
import { enterConnected } from './connected.ts'
import { cleanup } from './end.ts'
import { bidFarewell } from './farewell.ts'
import { ringLimit } from './limits.ts'
import { bindLine, isBound, tellWaiting } from './line.ts'
import { tendLink } from './link.ts'
import { awaitLink } from './peer.ts'
import { loseUnnamed, nameCall, refuseCall } from './place.ts'
import { endRing, missCall } from './ringing.ts'
import { receiveSignal } from './signals.ts'
import { call, isSameCall } from './state.ts'
import { preloadCallSounds } from './useNativeAudio.ts'

const isRinging = (id: unknown) => isSameCall(id, call.incomingCallData?.call_id)
const isCurrent = (id: unknown) => call.callState !== 'idle' && isSameCall(id, call.callId)
/** Accepted here, but the person is still being asked for the microphone. */
const isPreparing = (id: unknown) => call.isPreparingMedia && isCurrent(id)

// biome-ignore lint/suspicious/noExplicitAny: every event has a payload of its own
const handlers: Record<string, (payload: any) => unknown> = {
  incoming_call: receiveCall,
  webrtc_signal: receiveSignal,
  call_rejected: refuseCall,
  call_ringing: ({ call_id }: CallNotice) => nameCall(call_id),

  /** Answered, which isn't connected yet. */
  call_accepted({ call_id }: CallNotice) {
    if (call.callState !== 'ringing-out' || !isCurrent(call_id)) return
    ringLimit.stop()
    call.callState = 'ringing-in'
    awaitLink()
  },
  call_started({ call_id }: CallNotice) {
    // Before the call has an id here, it can only be this one.
    if (call.callState === 'ringing-out' && call.callId === null) nameCall(call_id)
    if (!isCurrent(call_id)) return
    // Nobody may have said before that it is answered.
    if (call.callState === 'ringing-out') awaitLink()
    enterConnected()
  },
  call_ended({ call_id }: CallNotice) {
    if (isRinging(call_id)) endRing(name => `${name || 'Caller'} cancelled the call`)
    else if (isCurrent(call_id)) {
      const { peerName } = call
      cleanup()
      bidFarewell(peerName)
    }
  },
  call_timeout({ call_id }: CallNotice) {
    if (isRinging(call_id)) missCall()
    else if (isPreparing(call_id)) cleanup()
  },
  call_answered_elsewhere({ call_id }: CallNotice) {
    const text = 'Call answered on another device'
    if (isRinging(call_id)) return endRing(() => text)
    if (!isPreparing(call_id)) return
    cleanup()
    useToast().show(text, 'info')
  },

  disconnect: loseUnnamed,
  connect() {
    tellWaiting()
    void tendLink()
  },
}

/** For what was told before anybody listened here. */
export const hear = (event: string, payload: unknown) => handlers[event]?.(payload)

/** Takes part in the calls that this connection tells of. */
export function bindSocket(connection: Connection | null | undefined): void {
  if (!connection || isBound(connection)) return
  bindLine(connection)
  void preloadCallSounds()
  for (const [event, handle] of Object.entries(handlers)) connection.on(event, handle)
}
