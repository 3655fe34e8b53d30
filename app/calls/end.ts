import type { CallEnd } from '#core/records/calls.ts'
import { useToast } from '#ui/useToast.ts'
import { endAttempt } from './attempt.ts'
import { leaveConnected, secondsConnected } from './connected.ts'
import { linkLimit } from './limits.ts'
import { dropWaiting, tell } from './line.ts'
import { stopConnecting } from './pending-action.ts'
import { closeCall, stopRinging } from './ringing.ts'
import { call, noCall } from './state.ts'
import { useNativeAudio } from './useNativeAudio.ts'

/** Ends everything that belongs to the call, whatever its state. The other side is not told. */
export function cleanup(withEndSound = true): void {
  const { stopAll, playEnded } = useNativeAudio()
  const wasIdle = call.callState === 'idle'
  stopRinging()
  linkLimit.stop()
  leaveConnected()
  stopConnecting()
  void stopAll()
  if (!wasIdle && withEndSound) void playEnded()
  endAttempt()
  dropWaiting()
  closeCall(call.callId)
  Object.assign(call, noCall())
}

/** What the other side has to be told, if it knows of the call at all. */
export const ending = (): CallEnd | undefined =>
  call.callState === 'idle' || call.callId === null
    ? undefined
    : { call_id: call.callId, duration: secondsConnected() }

export function hangUp(withEndSound = true) {
  const end = ending()
  if (end) tell('end_call', end)
  cleanup(withEndSound)
}

export function endCall(): void {
  if (call.callState === 'idle') return
  call.callEndReason = 'ended'
  hangUp()
  useToast().show('Call ended', 'info')
}
