import { SessionDescription, SignalTarget } from '@livekit/protocol'
import { MediaStreamTrack, type RTCRtpTransceiver } from 'werift'
import type { Source } from './member.ts'
import { newPeer, type Tell } from './peer.ts'
import { withOwners, withoutHidden } from './sdp.ts'

/** Milliseconds until a description without an answer is sent once more. */
const ANSWERS_IN = 1500

/** Takes to one window what everybody else sends. */
export class Downlink {
  readonly peer
  private readonly data
  /** Whose track each line of the description carries. */
  private readonly owners = new Map<RTCRtpTransceiver, Source>()
  /** What the window does not know of yet. */
  private readonly fresh: Source[] = []
  private isOffering = false
  private repeat: NodeJS.Timeout | undefined

  constructor(private readonly tell: Tell) {
    this.peer = newPeer(SignalTarget.SUBSCRIBER, tell)
    this.data = this.peer.createDataChannel('_reliable')
  }

  /** One description is on its way at a time, and nothing is added to it meanwhile: that would get lost. */
  async offer(...sources: Source[]) {
    this.fresh.push(...sources)
    if (this.isOffering) return
    this.isOffering = true
    try {
      for (const source of this.fresh.splice(0)) this.add(source)
      await this.peer.setLocalDescription(await this.peer.createOffer())
    } catch {
      // The window has closed meanwhile.
      return
    }
    const sdp = withOwners(this.peer.localDescription!.sdp, this.owners)
    const value = new SessionDescription({ type: 'offer', sdp })
    const tell = () => this.tell({ case: 'offer', value })
    tell()
    // A client that has only just come may miss it, and would wait in vain.
    this.repeat = setInterval(tell, ANSWERS_IN).unref()
  }

  async hearAnswer({ sdp }: SessionDescription) {
    if (!this.repeat) return
    this.stopRepeating()
    await this.peer.setRemoteDescription({ type: 'answer', sdp: withoutHidden(sdp) })
    this.isOffering = false
    if (this.fresh.length) await this.offer()
  }

  send(bytes: Buffer) {
    if (this.data.readyState === 'open') this.data.send(bytes)
  }

  close() {
    this.stopRepeating()
    for (const [{ sender }, { copies }] of this.owners) if (sender.track) copies.delete(sender.track)
    void this.peer.close()
  }

  private add(source: Source) {
    const copy = new MediaStreamTrack({ kind: source.kind })
    const line = this.peer.addTransceiver(copy, { direction: 'sendonly' })
    line.sender.onPictureLossIndication.subscribe(() => source.startAnew())
    this.owners.set(line, source)
    source.copies.add(copy)
  }

  private stopRepeating() {
    clearInterval(this.repeat)
    this.repeat = undefined
  }
}
