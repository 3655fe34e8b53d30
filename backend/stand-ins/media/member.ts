import type { DisconnectReason, ParticipantInfo, SignalResponse } from '@livekit/protocol'
import type { MediaStreamTrack, RtpPacket } from 'werift'

/** Sound or pictures of one person, on their way to everybody else. */
export interface Source {
  sid: string
  kind: 'audio' | 'video'
  /** The sender's id in the room. */
  owner: string
  copies: Set<MediaStreamTrack>
  /** Its sender may not send any more. */
  isOver?: boolean
  /** Somebody has to begin anew: they need a whole picture. */
  startAnew(): void
}
export const passOn = ({ copies, isOver }: Source, packet: RtpPacket) => {
  if (isOver) return
  for (const copy of copies) copy.writeRtp(packet.clone())
}

export type Signal = SignalResponse['message']

/** Somebody in a room: with a window of their own, or a sample host without one. */
export interface Member {
  info: ParticipantInfo
  sources: Source[]
  tell?(message: Signal): void
  /** What somebody else sends from now on. */
  receive?(source: Source): void
  leave(reason?: DisconnectReason): void
}
