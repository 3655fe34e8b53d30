import { type CallSignal, isValidSDP } from '#core/records/calls.ts'

/** A candidate means nothing before the description that it belongs to. */
function takeNext(from: CallSignal[], hasDescription: boolean): CallSignal | undefined {
  const index = hasDescription ? 0 : from.findIndex(({ type }) => type !== 'ice-candidate')
  return index < 0 ? undefined : from.splice(index, 1)[0]
}

/** What the other side of one call says. It is applied one after the other, each finished before the next. */
export class Signals {
  private peer?: RTCPeerConnection
  private isApplying = false

  /** `queue`: what was said while the call rang. */
  constructor(
    private readonly queue: CallSignal[],
    private readonly isCaller: boolean,
    private readonly isOn: () => boolean,
    private readonly answer: (callId: CallSignal['call_id'], description: RTCSessionDescription) => void,
  ) {}

  receive(signal: CallSignal): void {
    this.queue.push(signal)
    void this.apply()
  }
  /** From now on they can be applied. */
  async open(peer: RTCPeerConnection): Promise<void> {
    this.peer = peer
    await this.apply()
  }

  private async apply() {
    const { peer, queue } = this
    if (!peer || this.isApplying) return
    this.isApplying = true
    while (this.isOn()) {
      const next = takeNext(queue, !!peer.remoteDescription)
      if (!next) break
      try {
        await this.applyOne(next, peer)
      } catch (error) {
        if (this.isOn()) console.warn(`[useCall] Applying the other side's ${next.type} failed:`, error)
      }
    }
    this.isApplying = false
  }

  private async applyOne({ call_id, type, data }: CallSignal, peer: RTCPeerConnection) {
    if (type === 'ice-candidate') return peer.addIceCandidate(data)
    if (type !== 'offer' && type !== 'answer') return
    if (!isValidSDP(data)) return console.warn(`[useCall] Dropped a malformed ${type}`)
    if (type === 'answer') {
      // An offer that was sent twice is answered twice.
      if (peer.signalingState === 'have-local-offer') await peer.setRemoteDescription(data)
      return
    }
    // When both sides offer at once, the caller's offer stands.
    if (this.isCaller && peer.signalingState !== 'stable') return
    await peer.setRemoteDescription(data)
    await peer.setLocalDescription(await peer.createAnswer())
    if (this.isOn() && peer.localDescription) this.answer(call_id, peer.localDescription)
  }
}
