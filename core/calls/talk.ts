import type { CallSignal, CallType } from '#core/records/calls.ts'
import type { CallHost } from './host.ts'
import type { CallLine } from './line.ts'
import { Link } from './link.ts'
import { mediaFault, mediaOf, otherCamera } from './media.ts'
import { Picture } from './picture.ts'
import { measure, rate } from './quality.ts'
import { Signals } from './signals.ts'
import { Wait } from './wait.ts'

/** Milliseconds until an answered call must be connected, and until a broken one must be back. */
const LINK_WITHIN = 15_000
const BACK_WITHIN = 10_000
const SAMPLE_EVERY = 3000
/** The other side sees black for so long before a camera that was switched off sends nothing any more. */
const BLACK_FOR = 1000

/**
 * One try to speak with somebody, from the request for the microphone to the end of the call. Camera, microphone,
 * connection, timers and what the other side has said belong to it, and end with it. All of it is awaited step by step,
 * and can be over after each: `isOn` tells.
 */
export class Talk {
  /** How long it may ring, and then how long the two may take to be connected. */
  readonly limit = new Wait()
  readonly signals: Signals
  /** Accepted here, but nobody else knows yet. */
  isAnswering: boolean
  private readonly media
  private peer?: RTCPeerConnection
  private camera?: RTCRtpSender
  /** Own candidates from before the call had an id. */
  private held: RTCIceCandidateInit[] = []
  /** Only once the two have been connected. */
  private link?: Link
  private readonly picture = new Picture()
  private readonly darkness = new Wait()
  private timers: ReturnType<typeof setInterval>[] = []
  /** Not by the phone's clock, which can be set back meanwhile. */
  private connectedAt?: number
  private isSampling = false
  private isFlipping = false

  constructor(
    private readonly host: CallHost,
    private readonly line: CallLine,
    private readonly isCaller: boolean,
    said: CallSignal[],
    /** The way between the two is gone for good. */
    private readonly lose: (wasConnected: boolean) => void,
  ) {
    this.isAnswering = !isCaller
    this.media = host.openMedia()
    this.signals = new Signals(
      said,
      isCaller,
      () => this.isOn,
      (id, answer) => line.signal(id, 'answer', answer),
    )
  }

  get isOn(): boolean {
    return this.media.current
  }
  /** Whole seconds; 0 for a call that never was connected. */
  get duration(): number {
    return this.connectedAt === undefined ? 0 : Math.floor((performance.now() - this.connectedAt) / 1000)
  }

  /** Asks for microphone and camera. Nothing when the call was over before the person had allowed them. */
  async open(type: CallType): Promise<RTCPeerConnection | undefined> {
    const stream = await this.media.request(mediaOf(type))
    if (!stream) return
    const { host } = this
    Object.assign(host.record, { isPreparingMedia: false, localStream: stream })
    // From here on, not only once connected: a phone may lock itself while it rings.
    host.keepOn('app')
    const peer = host.openPeer()
    this.peer = peer
    for (const track of stream.getTracks()) {
      const sender = peer.addTrack(track, stream)
      if (track.kind === 'video') this.camera = sender
    }
    peer.ontrack = ({ streams, track }) => {
      host.record.remoteStream = streams[0] ?? new MediaStream([track])
    }
    peer.onicecandidate = ({ candidate }) => {
      if (!candidate) return
      const { callId } = host.record
      if (callId === null) this.held.push(candidate.toJSON())
      else this.line.signal(callId, 'ice-candidate', candidate.toJSON())
    }
    peer.onconnectionstatechange = () => this.follow(peer)
    return peer
  }

  /** The call has its id, so the other side can be told where to find this one. */
  startSignalling(callId: CallSignal['call_id']): Promise<void> {
    for (const candidate of this.held.splice(0)) this.line.signal(callId, 'ice-candidate', candidate)
    return this.peer ? this.signals.open(this.peer) : Promise.resolve()
  }

  /** The answer is given: from now on, the two sides look for each other. */
  awaitLink(): void {
    this.limit.start(LINK_WITHIN, () => this.giveUp())
  }

  private follow(peer: RTCPeerConnection) {
    const { record } = this.host
    if (peer.connectionState === 'connected') {
      this.link ??= new Link(peer, this.line, this.isCaller ? offer => this.offerAgain(offer) : undefined)
      record.isReconnecting = false
      this.limit.stop()
      this.connect()
    } else if (peer.connectionState === 'disconnected') {
      record.isReconnecting = true
      this.limit.start(BACK_WITHIN, () => this.giveUp())
      void this.tend()
    } else if (peer.connectionState === 'failed') this.giveUp()
  }
  private offerAgain(offer: RTCSessionDescription) {
    const { callId } = this.host.record
    if (this.isOn && callId !== null) this.line.signal(callId, 'offer', offer)
  }
  private giveUp() {
    if (this.peer?.connectionState !== 'connected') this.lose(!!this.link)
  }

  /** The call counts from now on, whoever said so first: the backend or the way between the two. */
  connect(): void {
    const { record, sounds, keepOn } = this.host
    if (record.callState === 'connected') return
    record.callState = 'connected'
    this.connectedAt = performance.now()
    const tick = () => {
      record.callDuration = this.duration
      void this.tend()
    }
    this.timers = [setInterval(tick, 1000), setInterval(() => void this.sample(), SAMPLE_EVERY)]
    keepOn('screen')
    void sounds.stopAll()
    void sounds.playConnected()
  }

  async tend(): Promise<void> {
    const isWell = await this.link?.tend()
    const { record } = this.host
    if (!isWell || !this.peer || record.callType !== 'video') return
    const isMissing = await this.picture.isMissing(this.peer).catch(() => false)
    if (this.isOn) record.isPeerCameraOff = isMissing
  }

  private async sample() {
    const { peer, host } = this
    if (this.isSampling || peer?.connectionState !== 'connected') return
    this.isSampling = true
    try {
      const reports = await peer.getStats()
      const measured = measure((reports as unknown as Map<string, Record<string, unknown>>).values())
      if (this.isOn) host.record.connectionQuality = rate(measured, host.record.connectionQuality)
    } catch (error) {
      console.warn('[useCall] Reading the statistics failed:', error)
    } finally {
      this.isSampling = false
    }
  }

  toggleMute(): void {
    const { record } = this.host
    if (!record.localStream) return
    record.isMuted = !record.isMuted
    for (const track of record.localStream.getAudioTracks()) track.enabled = !record.isMuted
  }

  toggleCamera(): void {
    const { record } = this.host
    if (!record.localStream) return
    record.isCameraOff = !record.isCameraOff
    for (const track of record.localStream.getVideoTracks()) track.enabled = !record.isCameraOff
    if (record.isCameraOff) this.darkness.start(BLACK_FOR, () => void this.sendPicture())
    else {
      this.darkness.stop()
      void this.sendPicture()
    }
  }
  /** A camera that is off sends nothing, by which the other side knows it. */
  private async sendPicture() {
    const { isCameraOff, localStream } = this.host.record
    const track = isCameraOff ? null : (localStream?.getVideoTracks()[0] ?? null)
    await this.camera?.replaceTrack(track).catch(error => {
      if (this.isOn) console.warn('[useCall] Switching the picture failed:', error)
    })
  }

  /** Changes between the camera that faces the person and the one on the back. */
  async flipCamera(): Promise<void> {
    const { record } = this.host
    const { localStream } = record
    const old = localStream?.getVideoTracks()[0]
    if (!localStream || !old || !this.camera || this.isFlipping) return
    this.isFlipping = true
    let track: MediaStreamTrack | undefined
    try {
      const from = record.isFrontCamera
      let isFront = !from
      const ask = (from: boolean) => this.media.request(otherCamera(from))
      const stream = await ask(from).catch(error => {
        if (mediaFault(error) !== 'busy') throw error
        // Some phones open one camera at a time. If it wasn't that, the first one comes back.
        old.stop()
        return ask(from).catch(() => {
          isFront = from
          return ask(!from)
        })
      })
      track = stream?.getVideoTracks()[0]
      for (const other of stream?.getTracks() ?? []) if (other !== track) other.stop()
      if (!track) return
      // Off stays off, also for what the other side sees of the new camera's first moments.
      track.enabled = !record.isCameraOff
      if (track.enabled) await this.camera.replaceTrack(track)
      if (!this.isOn) return
      track.enabled = !record.isCameraOff
      localStream.removeTrack(old)
      old.stop()
      localStream.addTrack(track)
      record.isFrontCamera = isFront
      // The camera may have been switched meanwhile.
      await this.sendPicture()
    } catch (error) {
      track?.stop()
      console.warn('[useCall] Changing the camera failed:', error)
    } finally {
      this.isFlipping = false
    }
  }

  end(): void {
    this.media.end()
    this.limit.stop()
    this.darkness.stop()
    for (const timer of this.timers) clearInterval(timer)
    this.host.keepOn('nothing')
    const { peer } = this
    if (!peer) return
    peer.ontrack = peer.onicecandidate = peer.onconnectionstatechange = null
    try {
      peer.close()
    } catch (error) {
      console.warn('[useCall] Closing the peer connection failed:', error)
    }
  }
}
