/**
 * Camera and microphone for one purpose: a call, a face check. The person may take long to allow them, so the purpose
 * can be over before they come. Whoever needs them makes an attempt, asks through it, and ends it in every case; nothing
 * that was had through it stays on afterwards.
 */
export class MediaAttempt {
  private readonly tracks = new Set<MediaStreamTrack>()
  private over = false

  /** False once the attempt has ended. To be checked after every other wait, too. */
  get current(): boolean {
    return !this.over
  }

  /** Nothing when the attempt ended meanwhile, whatever came of the request. */
  async request(constraints: MediaStreamConstraints): Promise<MediaStream | undefined> {
    if (this.over) return
    try {
      // Pages without a secure address have no devices at all.
      if (!navigator.mediaDevices) throw new DOMException('No camera or microphone here', 'NotFoundError')
      const stream = await navigator.mediaDevices.getUserMedia(constraints)
      for (const track of stream.getTracks()) this.tracks.add(track)
      if (!this.over) return stream
      this.stop()
    } catch (error) {
      if (!this.over) throw error
    }
  }

  /** Switches off all that came through this attempt, and all that is still to come. */
  end(): void {
    this.over = true
    this.stop()
  }

  private stop() {
    for (const track of this.tracks) track.stop()
    this.tracks.clear()
  }
}
