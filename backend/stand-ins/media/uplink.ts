/*
 * Receives what one window publishes and turns each track into a source that others can copy from.
 * The window's offer is answered first; tracks then arrive, get their name from the owner of this
 * uplink and are handed back to it. From then on packets flow straight to the copies, and sound is
 * also judged for loudness.
 */
import { SessionDescription, SignalTarget } from '@livekit/protocol'
import type { MediaStreamTrack } from 'werift'
import { passOn, type Source } from './member.ts'
import { newPeer, type Tell } from './peer.ts'
import { oneSize, withoutHidden } from './sdp.ts'
import { isLoud } from './speech.ts'

interface Heard {
  /** Gives something new its id, unless it was never announced. */
  name: (kind: Source['kind']) => Pick<Source, 'sid' | 'owner'> | undefined
  publish: (source: Source) => void
  /** Whether a moment of sound is loud. */
  speech: (isLoud: boolean) => void
  data: (bytes: Buffer) => void
}

/** Brings what one window sends. */
export class Uplink {
  readonly peer

  constructor(
    private readonly tell: Tell,
    private readonly heard: Heard,
  ) {
    this.peer = newPeer(SignalTarget.PUBLISHER, tell)
    this.peer.onDataChannel.subscribe(channel =>
      channel.onMessage.subscribe(bytes => heard.data(Buffer.from(bytes))),
    )
    this.peer.onTrack.subscribe(track => this.take(track))
  }

  async answer({ sdp, id }: SessionDescription) {
    const { peer } = this
    // Hidden addresses and spare picture sizes are cut before werift sees the offer, so the answer
    // covers one size only.
    await peer.setRemoteDescription({ type: 'offer', sdp: oneSize(withoutHidden(sdp)) })
    await peer.setLocalDescription(await peer.createAnswer())
    // The offer's id goes back with the answer, so that the two can be matched.
    const value = new SessionDescription({ type: 'answer', sdp: peer.localDescription!.sdp, id })
    this.tell({ case: 'answer', value })
  }

  private take(track: MediaStreamTrack) {
    const kind = track.kind as Source['kind']
    const name = this.heard.name(kind)
    // Without a name there is no subscription, so the track's packets reach nobody.
    if (!name) return
    const line = this.peer.getTransceivers().find(({ receiver }) => receiver.tracks.includes(track))
    // Learnt from the first packet. Until then `startAnew` does nothing, as a request for a whole
    // picture must name its stream.
    let sender = 0
    const startAnew = () => void (sender && line?.receiver.sendRtcpPLI(sender))
    const source: Source = { ...name, kind, copies: new Set(), startAnew }
    track.onReceiveRtp.subscribe((packet, extensions) => {
      sender = packet.header.ssrc
      passOn(source, packet)
      if (kind === 'audio') this.heard.speech(isLoud(extensions))
    })
    this.heard.publish(source)
  }
}
