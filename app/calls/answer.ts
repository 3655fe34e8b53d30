/*
 * Takes an incoming call from its arrival to an accepted or declined state. A choice made outside
 * the app's screens may come before the call does: it is then kept, and picked up when the call
 * arrives. Accepting goes through microphone or camera, peer connection and descriptions in turn,
 * and each wait can outlive the call, so the attempt is asked again before going on. Both sides of
 * the choice read the shared call state.
 */
import { type CallId, isValidSDP } from '#core/records/calls.ts'
import { useToast } from '#ui/useToast.ts'
import { cancelIncomingCallNotification } from '../native/local-notifications.ts'
import { beginAttempt } from './attempt.ts'
import { cleanup } from './end.ts'
import { ringLimit } from './limits.ts'
import { isBound, tell, tellSignal } from './line.ts'
import { failureText, mediaOf } from './media.ts'
import { awaitLink, openPeer } from './peer.ts'
import { type CallerOptions, keepAction, takeAction } from './pending-action.ts'
import { startRinging, stopRinging, takeIncoming } from './ringing.ts'
import { applySignals } from './signals.ts'
import { call, isSameCall } from './state.ts'
import { useNativeAudio } from './useNativeAudio.ts'

export function receiveCall(given: Record<string, unknown>) {
  const incoming = takeIncoming(given)
  if (!incoming) return
  // A choice that was waiting for this call is carried out at once, without ringing first.
  const chosen = takeAction(incoming.call_id)
  if (chosen === 'answer') void acceptCall()
  else if (chosen === 'decline') declineCall()
  else startRinging()
}

export async function acceptCall(): Promise<void> {
  const incoming = call.incomingCallData
  if (!incoming || !isBound()) return
  const { call_id, call_type, offer } = incoming
  // Ends an attempt that is still running and closes its connection, so there is one at a time.
  const attempt = beginAttempt(false)
  ringLimit.stop()
  void cancelIncomingCallNotification(call_id)
  void useNativeAudio().stopAll()
  // Clearing incomingCallData before the first await makes a second accept return at once.
  Object.assign(call, {
    callType: call_type,
    callId: call_id,
    peerId: incoming.caller_id,
    peerName: incoming.caller_name,
    peerAvatar: incoming.caller_avatar,
    peerSecureId: incoming.caller_profile_secure_id,
    incomingCallData: null,
    callState: 'ringing-in',
    isPreparingMedia: true,
  })
  try {
    const stream = await attempt.media.request(mediaOf(call_type))
    if (!stream) return
    Object.assign(call, { isPreparingMedia: false, localStream: stream })
    const peer = openPeer(attempt, stream)
    // The order matters: an answer can be created only after the remote offer is set. Without an
    // offer this part is skipped and the signals applied below may bring it.
    if (offer) {
      if (!isValidSDP(offer)) throw new Error('Invalid offer SDP received')
      await peer.setRemoteDescription(offer)
      await peer.setLocalDescription(await peer.createAnswer())
      if (!attempt.media.current) return
    }
    // The acceptance is told before the answer's description, and only once that description is
    // ready.
    tell('answer_call', { call_id, action: 'accept' })
    awaitLink()
    if (offer) tellSignal(call_id, 'answer', peer.localDescription!)
    // The offer may have come as a signal, too.
    await applySignals(attempt)
  } catch (error) {
    // If the attempt is already over, the error is a consequence of that and is neither shown nor
    // cleaned up after.
    if (!attempt.media.current) return
    console.warn('[useCall] Accepting the call failed:', error)
    cleanup()
    useToast().show(failureText(error, call_type, 'Failed to accept call'), 'error')
  }
}

export function declineCall(): void {
  const ringing = call.incomingCallData
  if (ringing && isBound()) tell('answer_call', { call_id: ringing.call_id, action: 'reject' })
  if (ringing) stopRinging()
  else void useNativeAudio().stopAll()
}

/** For an answer or a decline that was chosen outside the app's screens. The call itself may have yet to arrive. */
export function queueCallAction(callId: CallId, action: string, options: CallerOptions = {}): void {
  // Other actions and the call already in progress are ignored, so a repeated answer doesn't
  // restart it.
  if (!callId || (action !== 'answer' && action !== 'decline') || isSameCall(callId, call.callId)) return
  if (!isSameCall(callId, call.incomingCallData?.call_id)) keepAction(callId, action, options)
  else if (action === 'answer') void acceptCall()
  else declineCall()
}
