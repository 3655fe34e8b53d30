/*
 * Plays the server's side of one browser's connection to a media room. Signals arrive over the
 * WebSocket, are decoded and go to hear(), which hands descriptions and network candidates to one
 * of two peers and keeps the list of announced tracks itself. Media and data from the window come
 * in through the uplink and go on to the room or the other callers; what others send leaves
 * through the downlink. The constructor wires all this and enters the room last, and the socket's
 * close event undoes it.
 */
import {
  type AddTrackRequest,
  DataPacket,
  DisconnectReason,
  JoinResponse,
  LeaveRequest,
  ParticipantInfo,
  ParticipantInfo_State,
  ParticipantPermission,
  Pong,
  SignalRequest,
  SignalResponse,
  SignalTarget,
  TrackInfo,
  TrackPublishedResponse,
  TrackType,
} from '@livekit/protocol'
import type { WebSocket } from 'ws'
import { Downlink } from './downlink.ts'
import type { Member, Signal, Source } from './member.ts'
import { reach } from './peer.ts'
import { isSeen, newId, type Room } from './room.ts'
import type { Sample } from './sample.ts'
import { Speech } from './speech.ts'
import { Uplink } from './uplink.ts'

/** Who a room's token lets in. */
export interface Pass {
  identity: string
  name: string
  /**
   * Read again at each new track, so silence() can take the right away while the connection lasts.
   */
  canPublish: boolean
  /** Who is in the room without a window. */
  samples: Sample[]
}

/** What a client gets wrong must not end the backend. */
const safely = (work: () => unknown) =>
  void Promise.resolve()
    .then(work)
    .catch(error => console.warn('[backend] media:', error))

/** Somebody with a window: one connection brings what they send, another one takes them what the others send. */
export class Caller implements Member {
  readonly info: ParticipantInfo
  readonly sources: Source[] = []
  private readonly up: Uplink
  private readonly down: Downlink

  constructor(
    private readonly room: Room,
    private readonly socket: WebSocket,
    private readonly pass: Pass,
  ) {
    const { identity, name, canPublish } = pass
    this.info = new ParticipantInfo({
      sid: newId('PA'),
      identity,
      name,
      state: ParticipantInfo_State.ACTIVE,
      // Who only watches is for the host to see, not for the others: they may have been blocked.
      permission: new ParticipantPermission({
        canSubscribe: true,
        canPublish,
        canPublishData: true,
        hidden: !canPublish,
      }),
    })
    const speech = new Speech(speaks => room.speaks(this, speaks))
    this.down = new Downlink(message => this.tell(message))
    this.up = new Uplink(message => this.tell(message), {
      name: kind => this.announced(kind),
      publish: source => room.send(this, source),
      speech: isLoud => speech.hear(isLoud),
      data: bytes => safely(() => this.passData(bytes)),
    })
    socket.on('message', bytes => safely(() => this.hear(SignalRequest.fromBinary(bytes as Buffer).message)))
    // It closes by itself then.
    socket.on('error', error => console.warn('[backend] media:', error))
    // Leaving the room happens here alone, whether the window vanished, said goodbye or was sent
    // away: leave() and the leave signal merely close the socket.
    socket.on('close', () => {
      room.leave(this)
      this.down.close()
      void this.up.peer.close()
    })
    // Must come last, since entering already talks over the socket and makes an offer through the
    // downlink.
    this.enter()
  }

  tell(message: Signal) {
    // The downlink repeats its offer on a timer, and others may still announce things while the
    // socket closes; such messages are dropped.
    if (this.socket.readyState === this.socket.OPEN)
      this.socket.send(new SignalResponse({ message }).toBinary())
  }

  receive(source: Source) {
    void this.down.offer(source)
  }

  leave(reason = DisconnectReason.UNKNOWN_REASON) {
    this.tell({ case: 'leave', value: new LeaveRequest({ reason }) })
    this.socket.close()
  }

  /** Nothing of theirs reaches the others any more. To send again, they need a new pass. */
  silence() {
    this.pass.canPublish = false
    this.info.tracks = []
    // Emptied in place, as the list is readonly and may be held elsewhere. The mark tells whoever
    // still holds a source that it has ended.
    for (const source of this.sources.splice(0)) source.isOver = true
    this.room.announce(this)
  }

  private enter() {
    const { room, info } = this
    const others = room.others(this)
    const value = new JoinResponse({
      room: { sid: room.sid, name: room.name },
      participant: info,
      otherParticipants: others.map(({ info }) => info).filter(isSeen),
      serverInfo: { version: '1.9.0', protocol: 16 },
      pingInterval: 10,
      pingTimeout: 30,
    })
    // The join answer goes first, so the client knows the room before it hears of tracks. Hidden
    // members are left out of it.
    this.tell({ case: 'join', value })
    room.enter(this)
    // One call puts all present sources into a single description. It is needed even in an empty
    // room, because it also sets up the data channel that passData uses.
    void this.down.offer(...others.flatMap(({ sources }) => sources))
  }

  private async hear({ case: kind, value }: SignalRequest['message']) {
    switch (kind) {
      case 'offer':
        return this.up.answer(value)
      case 'answer':
        return this.down.hearAnswer(value)
      case 'trickle':
        // The client names the connection from its own side: what it subscribes to is our
        // downlink, anything else our uplink.
        return reach(value.target === SignalTarget.SUBSCRIBER ? this.down.peer : this.up.peer, value)
      case 'addTrack':
        return this.addTrack(value)
      case 'mute': {
        // Only the caller's own tracks are searched, so a foreign sid changes nothing.
        const track = this.info.tracks.find(({ sid }) => sid === value.sid)
        if (track) track.muted = value.muted
        return this.room.announce(this)
      }
      case 'pingReq': {
        const pong = new Pong({ lastPingTimestamp: value.timestamp, timestamp: BigInt(Date.now()) })
        return this.tell({ case: 'pongResp', value: pong })
      }
      case 'leave':
        return this.socket.close()
    }
  }

  private addTrack({ type, source, name, width, height, muted, cid }: AddTrackRequest) {
    // Also stops a silenced caller, who gets no answer.
    if (!this.pass.canPublish) return
    const mimeType = type === TrackType.VIDEO ? 'video/VP8' : 'audio/opus'
    const track = new TrackInfo({ sid: newId('TR'), type, source, name, width, height, muted, mimeType })
    this.info.tracks.push(track)
    this.tell({ case: 'trackPublished', value: new TrackPublishedResponse({ cid, track }) })
    this.room.announce(this)
  }

  /** The track of that kind which was announced and has not come yet. */
  private announced(kind: Source['kind']) {
    // Media is matched to announcements by kind and order. With two videos announced and the first
    // already among the sources, the second is returned; with none waiting, undefined.
    const wanted = kind === 'video' ? TrackType.VIDEO : TrackType.AUDIO
    const isHere = (track: TrackInfo) => this.sources.some(({ sid }) => sid === track.sid)
    const track = this.info.tracks.find(each => each.type === wanted && !isHere(each))
    return track && { sid: track.sid, owner: this.info.sid }
  }

  private passData(bytes: Buffer) {
    const packet = DataPacket.fromBinary(bytes)
    // The sender's identity is written over whatever the packet claims, so nobody can speak in
    // another's name.
    packet.participantIdentity = this.info.identity
    packet.participantSid = this.info.sid
    const passed = Buffer.from(packet.toBinary())
    // Members of other kinds have no downlink to send to.
    for (const other of this.room.others(this)) if (other instanceof Caller) other.down.send(passed)
  }
}
