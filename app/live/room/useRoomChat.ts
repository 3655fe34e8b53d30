import { readonly, ref } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import type { LiveChatMessage, LiveSessionId } from '#core/records/live.ts'
import { useLater } from '#ui/useLater.ts'
import { useToast } from '#ui/useToast.ts'
import { useSocket, useSocketEvent } from '../../realtime/useSocket.ts'
import { useRoomEvent } from './useRoomEvent.ts'

/** Lines that lie over the picture. */
const MOST = 5
/** Milliseconds for which the room may take to say a line again. */
const ECHO = 30_000

export interface ChatLine {
  key: number
  nickname: string
  text: string
  /** The person's own, shown as "You". */
  own?: boolean
  /** Nobody else sees it. */
  shadow?: boolean
  verified_guest?: boolean
  /** A notice, such as that somebody has come. */
  system?: boolean
  /** Of one's own line, until the room has said it again. */
  msgId?: string
  /** The room never did: it got lost on the way. */
  lost?: boolean
}

interface Options {
  id: LiveSessionId
  isHost: boolean
  /** The signed-in person's `profile_secure_id`. */
  me: () => string | undefined
  /** Whether words reach the room now. */
  isLive: () => boolean
}

const newLineId = () => `${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`

/** What is said in a room. */
export function useRoomChat({ id, isHost, me, isLive }: Options) {
  const lines = ref<ChatLine[]>([])
  const draft = ref('')
  /** Texts of one's own lines by their ids, until the room or the server has answered. */
  const pending = new Map<string, string>()
  const later = useLater()
  const { showOnce } = useToast()
  let count = 0

  function add(line: Omit<ChatLine, 'key'>) {
    lines.value = [...lines.value, { ...line, key: ++count }].slice(-MOST)
  }
  const change = (msgId: string, now: Partial<ChatLine>) => {
    lines.value = lines.value.map(line => (line.msgId === msgId ? { ...line, ...now } : line))
  }

  function send() {
    const text = draft.value.trim()
    if (!text) return
    if (!isLive()) return showOnce('Live chat will resume when you reconnect.', 'warning')
    const msg_id = newLineId()
    pending.set(msg_id, text)
    add({ nickname: 'You', text, own: true, msgId: msg_id })
    useSocket().emit('live:chat_message', { session_id: id, text, msg_id })
    draft.value = ''
    later(() => {
      if (pending.delete(msg_id)) change(msg_id, { lost: true })
    }, ECHO)
  }

  useSocketEvent('live:chat_message', (message?: Partial<LiveChatMessage>) => {
    if (!message?.text) return
    const own = !!message.profile_secure_id && message.profile_secure_id === me()
    if (own && pending.delete(message.msg_id ?? '')) return
    const { nickname = '', text, verified_guest } = message
    add({ nickname, text, own, verified_guest: verified_guest === true })
  })

  useSocketEvent('live:chat_ack', ack => {
    if (!ack?.msg_id) return
    const { msg_id, status, reason, shadow } = ack
    const text = pending.get(msg_id)
    pending.delete(msg_id)
    if (status === 'rejected') {
      lines.value = lines.value.filter(line => line.msgId !== msg_id)
      // To be said in other words, unless the person has begun with the next line.
      if (text && !draft.value) draft.value = text
      showOnce(shortText(reason, 'Message blocked', 80), 'warning')
    } else if (shadow) {
      if (lines.value.some(line => line.msgId === msg_id)) change(msg_id, { shadow: true })
      else if (text) add({ nickname: 'You', text, own: true, shadow: true })
    }
  })

  useRoomEvent(id, 'live:viewer_joined', ({ viewer_nickname, feed_only }) => {
    if (isHost && feed_only) return
    add({ nickname: viewer_nickname || 'Someone', text: 'joined', system: true })
  })

  return { lines: readonly(lines), draft, send }
}
export type RoomChat = ReturnType<typeof useRoomChat>
