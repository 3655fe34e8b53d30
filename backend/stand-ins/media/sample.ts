import { existsSync, readFileSync } from 'node:fs'
import {
  ParticipantInfo,
  ParticipantInfo_State,
  ParticipantPermission,
  TrackInfo,
  TrackSource,
  TrackType,
} from '@livekit/protocol'
import { RtpHeader, RtpPacket } from 'werift'
import { type Member, passOn, type Source } from './member.ts'
import { newId, type Room } from './room.ts'
import { Speech } from './speech.ts'

/** Somebody without a phone, who sends what was drawn and hummed beforehand: `npx tsx build/live-clips.ts`. */
export interface Sample {
  identity: string
  name: string
  /** Whose files in `backend/static/live/`. */
  clip: string
  withVideo: boolean
}

/** Milliseconds between two chunks, and what the clock of their kind counts meanwhile. */
const KINDS = {
  video: { file: 'vp8', ms: 1000 / 12, ticks: 90_000 / 12, payloadType: 96 },
  audio: { file: 'opus', ms: 60, ticks: 2880, payloadType: 111 },
} as const
/** Bytes of a packet. */
const MOST = 1100
/** Silence needs fewer bytes than this. */
const QUIET = 20

const CLIPS = 'backend/static/live'
/** Lends a face and a voice to whoever has no clip of their own. */
const SOMEBODY = 'rosa'

const clips = new Map<string, Buffer[]>()
function clipOf(person: string, ending: string): Buffer[] {
  const own = `${CLIPS}/${person}.${ending}`
  const name = existsSync(own) ? own : `${CLIPS}/${SOMEBODY}.${ending}`
  const known = clips.get(name)
  if (known) return known
  const file = readFileSync(name)
  const chunks: Buffer[] = []
  for (let at = 0; at < file.length; ) {
    const begin = at + 4
    at = begin + file.readUInt32LE(at)
    chunks.push(file.subarray(begin, at))
  }
  clips.set(name, chunks)
  return chunks
}

/** Sends a clip again and again, as long as somebody receives it. */
class ClipSource implements Source {
  readonly sid = newId('TR')
  readonly copies: Source['copies'] = new Set()
  private readonly chunks: Buffer[]
  private readonly timer: NodeJS.Timeout
  private next = 0
  private packets = 0
  private time = 0

  constructor(
    readonly kind: Source['kind'],
    readonly owner: string,
    clip: string,
    private readonly sent?: (chunk: Buffer) => void,
  ) {
    const { file, ms } = KINDS[kind]
    this.chunks = clipOf(clip, file)
    this.timer = setInterval(() => this.copies.size && this.send(), ms).unref()
  }

  /** Only a clip's first picture is whole. */
  startAnew() {
    this.next = 0
  }
  end() {
    clearInterval(this.timer)
  }

  private send() {
    const { ticks, payloadType } = KINDS[this.kind]
    const chunk = this.chunks[this.next]!
    this.next = (this.next + 1) % this.chunks.length
    this.time += ticks
    this.sent?.(chunk)
    for (let at = 0; at < chunk.length; at += MOST) {
      const part = chunk.subarray(at, at + MOST)
      const header = new RtpHeader({
        version: 2,
        payloadType,
        sequenceNumber: this.packets++ & 0xffff,
        timestamp: this.time >>> 0,
        marker: this.kind === 'video' && at + MOST >= chunk.length,
      })
      // Pictures tell in a byte ahead whether they begin here.
      const payload = this.kind === 'video' ? Buffer.concat([Buffer.of(at ? 0 : 0x10), part]) : part
      passOn(this, new RtpPacket(header, payload))
    }
  }
}

export class SampleMember implements Member {
  readonly info: ParticipantInfo
  readonly sources: ClipSource[]

  constructor(
    private readonly room: Room,
    { identity, name, clip, withVideo }: Sample,
  ) {
    const sid = newId('PA')
    const speech = new Speech(speaks => room.speaks(this, speaks))
    const audio = new ClipSource('audio', sid, clip, ({ length }) => speech.hear(length > QUIET))
    this.sources = withVideo ? [new ClipSource('video', sid, clip), audio] : [audio]
    this.info = new ParticipantInfo({
      sid,
      identity,
      name,
      state: ParticipantInfo_State.ACTIVE,
      permission: new ParticipantPermission({ canSubscribe: true, canPublish: true, canPublishData: true }),
      tracks: this.sources.map(
        source =>
          new TrackInfo({
            sid: source.sid,
            type: source.kind === 'video' ? TrackType.VIDEO : TrackType.AUDIO,
            source: source.kind === 'video' ? TrackSource.CAMERA : TrackSource.MICROPHONE,
            mimeType: source.kind === 'video' ? 'video/VP8' : 'audio/opus',
            ...(source.kind === 'video' && { width: 360, height: 640 }),
          }),
      ),
    })
    room.enter(this)
  }

  leave() {
    for (const source of this.sources) source.end()
    this.room.leave(this)
  }
}
