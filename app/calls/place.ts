import type { CallId, CallRejection, CallType, InitiateCallRequest } from '#core/records/calls.ts'
import { useToast } from '#ui/useToast.ts'
import { type Attempt, beginAttempt } from './attempt.ts'
import { cleanup, hangUp } from './end.ts'
import { ringLimit } from './limits.ts'
import { isConnected, tell, tellNow, tellSignal } from './line.ts'
import { failureText, mediaOf } from './media.ts'
import { openPeer } from './peer.ts'
import { absolutePhoto } from './photo.ts'
import { refusalOf } from './refusals.ts'
import { closeCall, isClosed } from './ringing.ts'
import { applySignals } from './signals.ts'
import { call, hasOngoingCall, isSameCall } from './state.ts'
import { useNativeAudio } from './useNativeAudio.ts'

const RING_FOR = 60_000
/** Milliseconds after which the backend's answer to a call that was given up won't come any more. */
const NAMED_WITHIN = 15_000
const OFFLINE = 'Not connected. Please wait...'

export interface CallOptions {
  name?: string
  avatar?: string
  profileSecureId?: string
  profile_secure_id?: string
}

/**
 * Attempts whose call the backend has yet to name, in the order in which it was asked. One that the person has given
 * up stays here: its call must be ended as soon as it has an id, or it would ring at somebody for nobody.
 */
let unnamed: { attempt: Attempt; askedAt: number }[] = []
export function forgetUnnamed() {
  unnamed = []
}
function takeUnnamed(): Attempt | undefined {
  const isAwaited = ({ attempt, askedAt }: (typeof unnamed)[number]) =>
    attempt.media.current || Date.now() - askedAt < NAMED_WITHIN
  unnamed = unnamed.filter(isAwaited)
  return unnamed.shift()?.attempt
}

export async function initiateCall(
  peerId: number | string,
  type: CallType = 'video',
  options: CallOptions = {},
): Promise<void> {
  if (hasOngoingCall()) return
  const { show } = useToast()
  if (!isConnected()) return show(OFFLINE, 'error')
  const attempt = beginAttempt(true)
  call.peerName = options.name ?? ''
  call.peerAvatar = absolutePhoto(options.avatar)
  call.peerSecureId = options.profileSecureId || options.profile_secure_id || ''
  try {
    const stream = await attempt.media.request(mediaOf(type))
    if (!stream) return
    call.localStream = stream
    const peer = openPeer(attempt, stream)
    const callee_id = Number.parseInt(String(peerId), 10)
    if (!callee_id) throw new Error(`Nobody has the id "${peerId}"`)
    Object.assign(call, { callType: type, peerId: callee_id, callState: 'ringing-out' })
    void useNativeAudio().playOutgoing()
    ringLimit.start(RING_FOR, noAnswer)
    await peer.setLocalDescription(await peer.createOffer())
    if (!attempt.media.current) return
    const request = {
      callee_id,
      call_type: type,
      offer: peer.localDescription!,
    } satisfies InitiateCallRequest
    if (tellNow('initiate_call', request)) unnamed.push({ attempt, askedAt: Date.now() })
    else {
      cleanup()
      show(OFFLINE, 'error')
    }
  } catch (error) {
    if (!attempt.media.current) return
    console.warn('[useCall] Placing the call failed:', error)
    cleanup()
    show(failureText(error, type, 'Failed to start call'), 'error')
  }
}

function noAnswer() {
  call.callEndReason = 'no_answer'
  hangUp()
  useToast().showOnce('No answer.', 'info')
}

/** The call has its id: the other side can be told where to find this one. */
export function nameCall(id: CallId) {
  const attempt = isClosed(id) ? undefined : takeUnnamed()
  if (!attempt) return
  if (!attempt.media.current) {
    closeCall(id)
    return tell('end_call', { call_id: id, duration: 0 })
  }
  call.callId = id
  for (const candidate of attempt.held.splice(0)) tellSignal(id, 'ice-candidate', candidate)
  void applySignals(attempt)
}

export function refuseCall(rejection: CallRejection) {
  const { call_id } = rejection
  if (!isSameCall(call_id, call.callId)) {
    // The refusal of a call that was never named, and may have been given up.
    if (isClosed(call_id) || !takeUnnamed()?.media.current) return
  }
  const { callType, peerId } = call
  cleanup(false)
  const refusal = refusalOf(rejection)
  if (refusal) useToast().showOnce(refusal.text, 'info')
  else
    call.giftRequired = {
      minCents: rejection.call_gift_min_cents || 1000,
      callType: callType ?? 'video',
      calleeId: peerId,
    }
  if (refusal?.sounds) void useNativeAudio().playDeclined()
}

/** The backend's answer got lost with the connection, so nobody knows whether it rings over there. */
export function loseUnnamed() {
  const lost = unnamed.some(({ attempt }) => attempt.media.current)
  forgetUnnamed()
  if (!lost) return
  cleanup()
  useToast().show(OFFLINE, 'error')
}
