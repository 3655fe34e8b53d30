/*
 * Keeps who is in a room and spreads news among them: who came or went, what they send, who
 * speaks. Members enter and leave through the room, which then calls the optional `tell` and
 * `receive` of the others; members without these are passed over.
 */
import {
  DisconnectReason,
  type ParticipantInfo,
  ParticipantInfo_State,
  ParticipantUpdate,
  SpeakerInfo,
  SpeakersChanged,
} from '@livekit/protocol'
import type { Member, Source } from './member.ts'

/**
 * All prefixes share one count: a room may get RM_000001 and the next person PA_000002.
 */
let count = 0
export const newId = (prefix: string) => `${prefix}_${String(++count).padStart(6, '0')}`

export const isSeen = ({ permission }: ParticipantInfo) => !permission?.hidden

/** The people whose sound and pictures meet. */
export class Room {
  readonly sid = newId('RM')
  readonly members = new Set<Member>()

  constructor(readonly name: string) {}

  others(me: Member) {
    return [...this.members].filter(member => member !== me)
  }

  enter(me: Member) {
    // A page that was reloaded comes before its earlier self is missed.
    for (const twin of this.others(me))
      if (twin.info.identity === me.info.identity) twin.leave(DisconnectReason.DUPLICATE_IDENTITY)
    // The twin has left by now, so its farewell does not reach the newcomer.
    this.members.add(me)
    this.announce(me)
  }

  leave(me: Member) {
    // A second departure ends here, so nobody hears of it twice.
    if (!this.members.delete(me)) return
    me.info.state = ParticipantInfo_State.DISCONNECTED
    this.announce(me)
  }

  /** Tells the others how somebody is there now. */
  announce(me: Member) {
    if (!isSeen(me.info)) return
    const value = new ParticipantUpdate({ participants: [me.info as ParticipantInfo] })
    for (const other of this.others(me)) other.tell?.({ case: 'update', value })
  }

  /** Brings something new to everybody else. */
  send(me: Member, source: Source) {
    me.sources.push(source)
    for (const other of this.others(me)) other.receive?.(source)
  }

  speaks({ info: { sid } }: Member, active: boolean) {
    const speaker = new SpeakerInfo({ sid, level: active ? 0.5 : 0, active })
    const value = new SpeakersChanged({ speakers: [speaker] })
    // Unlike other news, this goes to the speaker as well.
    for (const member of this.members) member.tell?.({ case: 'speakersChanged', value })
  }

  close() {
    for (const member of [...this.members]) member.leave()
  }
}
