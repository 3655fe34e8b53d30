import { type CallSignal, isValidSDP } from '#core/records/calls.ts'
import { type Attempt, currentAttempt } from './attempt.ts'
import { tellSignal } from './line.ts'
import { call, isSameCall } from './state.ts'

/** What the other side has said and cannot be applied yet. It all belongs to the one call that rings or runs. */
let queue: CallSignal[] = []

export function forgetSignals() {
  queue = []
}

/** A signal of any other call is dropped: its sender would get the picture of somebody who never answered them. */
export function receiveSignal(signal: CallSignal): void {
  const ours = call.callState === 'idle' ? call.incomingCallData?.call_id : call.callId
  if (!isSameCall(signal?.call_id, ours)) return
  queue.push(signal)
  const attempt = currentAttempt()
  if (attempt?.isOpen) void applySignals(attempt)
}

/** A candidate means nothing before the description that it belongs to. */
export function takeNext(from: CallSignal[], hasDescription: boolean): CallSignal | undefined {
  const index = hasDescription ? 0 : from.findIndex(({ type }) => type !== 'ice-candidate')
  return index < 0 ? undefined : from.splice(index, 1)[0]
}

/** One after the other, each finished before the next. */
export async function applySignals(attempt: Attempt): Promise<void> {
  attempt.isOpen = true
  const { peer, media } = attempt
  if (!peer || attempt.isApplying) return
  attempt.isApplying = true
  while (media.current) {
    const next = takeNext(queue, !!peer.remoteDescription)
    if (!next) break
    try {
      await apply(next, peer, attempt)
    } catch (error) {
      if (media.current) console.warn(`[useCall] Applying the other side's ${next.type} failed:`, error)
    }
  }
  attempt.isApplying = false
}

async function apply({ call_id, type, data }: CallSignal, peer: RTCPeerConnection, attempt: Attempt) {
  if (type === 'ice-candidate') return peer.addIceCandidate(data)
  if (type !== 'offer' && type !== 'answer') return
  if (!isValidSDP(data)) return console.warn(`[useCall] Dropped a malformed ${type}`)
  if (type === 'answer') {
    // An offer that was sent twice is answered twice.
    if (peer.signalingState === 'have-local-offer') await peer.setRemoteDescription(data)
    return
  }
  // When both sides offer at once, the caller's offer stands.
  if (attempt.isCaller && peer.signalingState !== 'stable') return
  await answer(call_id, data, peer, attempt)
}

async function answer(
  call_id: CallSignal['call_id'],
  offer: RTCSessionDescriptionInit,
  peer: RTCPeerConnection,
  { media }: Attempt,
) {
  await peer.setRemoteDescription(offer)
  await peer.setLocalDescription(await peer.createAnswer())
  if (media.current && peer.localDescription) tellSignal(call_id, 'answer', peer.localDescription)
}
