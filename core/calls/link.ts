import type { CallLine } from './line.ts'

/** All in milliseconds. A browser itself takes five seconds to notice that nothing comes any more. */
const SILENT_AFTER = 1500
const RENEW_AFTER = 4000
/** A new way needs this long to be found, before yet another one is looked for. */
const PATIENCE = 5000

/** The way between the two sides, once it was found: looked after once a second, and found anew when it breaks. */
export class Link {
  /** When the last bit of sound or picture came, by the browser's clock. */
  private mark?: number
  private heardAt = 0
  /** Silence tells something only where sound was noticed before. */
  private isAudible = false
  private offeredAt = Number.NEGATIVE_INFINITY
  private hasRenewed = false

  constructor(
    private readonly peer: RTCPeerConnection,
    private readonly line: CallLine,
    /** Sends a new offer. Only the caller has it, so that two offers don't meet. */
    private readonly offer?: (description: RTCSessionDescription) => void,
  ) {}

  private listen(): number {
    const now = performance.now()
    const times = this.peer.getReceivers().map(receiver => receiver.getSynchronizationSources()[0]?.timestamp)
    const mark = Math.max(0, ...times.map(time => time ?? 0))
    if (this.mark === undefined || mark > this.mark) {
      this.isAudible = this.mark !== undefined
      this.mark = mark
      this.heardAt = now
    }
    return now - this.heardAt
  }

  /** True when the two hear each other. */
  async tend(): Promise<boolean> {
    const { peer, line } = this
    const silence = this.listen()
    if (peer.connectionState === 'connected' && !(this.isAudible && silence > SILENT_AFTER)) {
      this.offeredAt = Number.NEGATIVE_INFINITY
      this.hasRenewed = false
      return true
    }
    if (!line.isConnected) return false
    if (silence > RENEW_AFTER && !this.hasRenewed) {
      this.hasRenewed = true
      line.renew()
    } else if (this.offer) await this.findNewWay(this.offer)
    return false
  }

  private async findNewWay(offer: (description: RTCSessionDescription) => void) {
    const { peer } = this
    try {
      if (peer.signalingState === 'stable' && performance.now() - this.offeredAt > PATIENCE) {
        this.offeredAt = performance.now()
        await peer.setLocalDescription(await peer.createOffer({ iceRestart: true }))
      }
      // Said again until it is answered: it may have been lost on either side.
      if (peer.signalingState === 'have-local-offer' && peer.localDescription) offer(peer.localDescription)
    } catch (error) {
      console.warn('[useCall] Restarting the link failed:', error)
    }
  }
}
