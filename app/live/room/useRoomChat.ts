import { readonly, ref } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import { isSameSession } from '#core/live/same-session.ts'
import { ANSWER_TIME, type ChatLine, LiveTalk } from '#core/live/talk.ts'
import type { LiveSessionId } from '#core/records/live.ts'
import { useLater } from '#ui/useLater.ts'
import { useToast } from '#ui/useToast.ts'
import { useSocket, useSocketEvent } from '../../realtime/useSocket.ts'
import { useRoomEvent } from './useRoomEvent.ts'

interface Options {
  id: LiveSessionId
  isHost: boolean
  /** The signed-in person's `profile_secure_id`. */
  me: () => string | undefined
  /** Whether words reach the room now. */
  isLive: () => boolean
}

/** What is said in a room. */
export function useRoomChat({ id, isHost, me, isLive }: Options) {
  const lines = ref<ChatLine[]>([])
  const draft = ref('')
  const later = useLater()
  const { showOnce } = useToast()
  const talk = new LiveTalk(me, said => {
    lines.value = said
  })

  function send() {
    const text = draft.value.trim()
    if (!text) return
    if (!isLive()) return showOnce('Live chat will resume when you reconnect.', 'warning')
    const msg_id = talk.say(text)
    useSocket().emit('live:chat_message', { session_id: id, text, msg_id })
    draft.value = ''
    later(() => talk.giveUp(msg_id), ANSWER_TIME)
  }

  useSocketEvent('live:chat_message', message => {
    // Somebody moves on to the next room while the last one's lines are still on their way.
    const from = message?.session_id
    if (from === undefined || isSameSession(from, id)) talk.hear(message)
  })

  useSocketEvent('live:chat_ack', ack => {
    const answer = talk.answer(ack)
    if (!answer) return
    // To be said in other words, unless the person has begun with the next line.
    draft.value ||= answer.refused
    showOnce(shortText(ack.reason, 'Message blocked', 80), 'warning')
  })

  useRoomEvent(id, 'live:viewer_joined', ({ viewer_nickname, feed_only }) => {
    if (isHost && feed_only) return
    talk.add({ nickname: viewer_nickname || 'Someone', text: 'joined', system: true })
  })

  return { lines: readonly(lines), draft, send }
}
export type RoomChat = ReturnType<typeof useRoomChat>
