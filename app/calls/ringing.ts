import { type CallId, readIncomingCall } from '#core/records/calls.ts'
import { useToast } from '#ui/useToast.ts'
import {
  cancelIncomingCallNotification,
  showIncomingCallNotification,
} from '../native/local-notifications.ts'
import { endAttempt } from './attempt.ts'
import { forgetFarewell } from './farewell.ts'
import { ringLimit } from './limits.ts'
import { absolutePhoto } from './photo.ts'
import { forgetSignals } from './signals.ts'
import { call, isSameCall, noCall } from './state.ts'
import { useNativeAudio } from './useNativeAudio.ts'

/** The backend ends a ring earlier than this, unless its word got lost. */
const RING_FOR = 70_000

/** Calls that are over for this device. The backend may speak of one again before it knows. */
let closed = new Set<string>()
export const isClosed = (id: unknown) => closed.has(String(id))
export const closeCall = (id: CallId | null) => id !== null && closed.add(String(id))
export function forgetClosed() {
  closed = new Set()
}

/** Nothing when the call needn't ring: it rings already, is over, or another one goes on. */
export function takeIncoming(given: Record<string, unknown>) {
  const incoming = readIncomingCall(given)
  const { call_id } = incoming
  if (call.callState !== 'idle' || isClosed(call_id)) return
  if (isSameCall(call_id, call.incomingCallData?.call_id)) return
  stopRinging()
  forgetFarewell()
  // The person was about to call somebody, and is still being asked for the microphone.
  endAttempt()
  incoming.caller_avatar = absolutePhoto(incoming.caller_avatar)
  Object.assign(call, noCall(), { incomingCallData: incoming })
  return incoming
}

export function startRinging() {
  const incoming = call.incomingCallData
  if (!incoming) return
  const { call_id: callId, caller_name: callerName, call_type: callType } = incoming
  ringLimit.start(RING_FOR, missCall)
  void useNativeAudio().playIncoming()
  if (document.hidden) void showIncomingCallNotification({ callId, callerName, callType })
}

/** Also forgets what the caller has signalled so far. */
export function stopRinging() {
  ringLimit.stop()
  forgetSignals()
  const ringing = call.incomingCallData
  if (!ringing) return
  void cancelIncomingCallNotification(ringing.call_id)
  void useNativeAudio().stopAll()
  closeCall(ringing.call_id)
  call.incomingCallData = null
}

/** The ring ended without the person here. */
export function endRing(words: (callerName: string) => string) {
  const name = call.incomingCallData?.caller_name ?? ''
  stopRinging()
  useToast().showOnce(words(name), 'info')
}
export const missCall = () => endRing(name => `Missed call from ${name || 'Someone'}`)
