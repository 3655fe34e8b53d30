import type { LiveChatAck, LiveChatMessage } from '../records/live.ts'

/** Lines that a room shows. */
const MOST = 5
/** Milliseconds for which the room may take to answer a line. */
export const ANSWER_TIME = 30_000

export interface ChatLine {
  key: number
  nickname: string
  text: string
  /** The person's own. */
  own?: boolean
  /** Nobody else sees it. */
  shadow?: boolean
  verified_guest?: boolean
  /** Whoever wrote it is in the host's spotlight. */
  gold?: boolean
  /** A notice, such as that somebody has come. */
  system?: boolean
  /** Of one's own line, until the room has said it again. */
  msgId?: string
  /** The room never did: it got lost on the way. */
  lost?: boolean
}

const newLineId = () => `${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`

/** What is said in a live room, as one window of somebody there knows it. */
export class LiveTalk {
  private lines: ChatLine[] = []
  /** Texts of one's own lines by their ids, until the room or the server has answered. */
  private readonly pending = new Map<string, string>()
  private count = 0

  constructor(
    /** The signed-in person's `profile_secure_id`. */
    private readonly me: () => string | undefined,
    /** Hears of every change. */
    private readonly show: (lines: ChatLine[]) => void,
  ) {}

  private change(lines: ChatLine[]) {
    this.lines = lines
    this.show(lines)
  }
  private mark(msgId: string, now: Partial<ChatLine>) {
    this.change(this.lines.map(line => (line.msgId === msgId ? { ...line, ...now } : line)))
  }

  add(line: Omit<ChatLine, 'key'>) {
    this.change([...this.lines, { ...line, key: ++this.count }].slice(-MOST))
  }

  /** Shows one's own line at once. Gives the id that it has to be sent with. */
  say(text: string): string {
    const msgId = newLineId()
    this.pending.set(msgId, text)
    this.add({ nickname: 'You', text, own: true, msgId })
    return msgId
  }

  /** The room says a line. One's own may come from another device. */
  hear(message: Partial<LiveChatMessage> | undefined, isGold = message?.is_vip_gold === true) {
    if (!message?.text) return
    const { profile_secure_id: from, nickname = '', text, verified_guest } = message
    const own = !!from && from === this.me()
    if (own && this.pending.delete(message.msg_id ?? '')) return
    this.add({ nickname, text, own, verified_guest: verified_guest === true, gold: isGold })
  }

  /** The server has taken a line without saying it to the room, or has refused it: its text comes back then. */
  answer(ack: Partial<LiveChatAck> | undefined): { refused: string } | undefined {
    if (!ack?.msg_id) return
    const { msg_id, status, shadow } = ack
    const text = this.pending.get(msg_id) ?? ''
    this.pending.delete(msg_id)
    if (status === 'rejected') {
      this.change(this.lines.filter(line => line.msgId !== msg_id))
      return { refused: text }
    }
    if (!shadow) return
    if (this.lines.some(line => line.msgId === msg_id)) this.mark(msg_id, { shadow: true })
    else if (text) this.add({ nickname: 'You', text, own: true, shadow: true })
  }

  /** No answer has come in time. */
  giveUp(msgId: string) {
    if (this.pending.delete(msgId)) this.mark(msgId, { lost: true })
  }
}
