/** Seconds without a new picture that tell a camera that is off from a slow line. */
const STILL_FOR = 2

/** Watches, once a second, whether the other side sends a picture. Nobody says when a camera is switched off. */
export class Picture {
  private frames = 0
  private stills = 0

  async isMissing(peer: RTCPeerConnection): Promise<boolean> {
    const frames = await countFrames(peer)
    this.stills = frames > this.frames ? 0 : this.stills + 1
    this.frames = frames
    return this.stills >= STILL_FOR
  }
}

async function countFrames(peer: RTCPeerConnection): Promise<number> {
  let frames = 0
  for (const receiver of peer.getReceivers()) {
    if (receiver.track?.kind !== 'video') continue
    const reports = await receiver.getStats()
    reports.forEach(report => {
      if (report.type === 'inbound-rtp') frames += report.framesReceived ?? report.framesDecoded ?? 0
    })
  }
  return frames
}
