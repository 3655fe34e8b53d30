/*
 * Keeps the chat of one room. A line is given to LiveTalk first, then emitted under the msg_id it
 * returned, by which an acknowledgement or the end of ANSWER_TIME settles it. LiveTalk hands its
 * lines back through a callback, so nothing else here writes to them.
 */
import { readonly, ref, shallowRef } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import { ANSWER_TIME, type ChatLine, LiveTalk } from '#core/live/talk.ts'
import { useLater } from '#ui/useLater.ts'
import { useToast } from '#ui/useToast.ts'
import type { Room } from '../room/useRoom.ts'

interface Options {
  /** The signed-in person's `profile_secure_id`. */
  me: string
  /** Of whoever is in the host's spotlight. */
  goldSender: () => string | undefined
}

/** What is said in the room. */
export function useChat(room: Room, { me, goldSender }: Options) {
  const lines = shallowRef<ChatLine[]>([])
  const draft = ref('')
  const later = useLater()
  const { showOnce } = useToast()
  const talk = new LiveTalk(
    () => me,
    said => {
      // The ref is shallow: only a new array is noticed, not a change inside the old one.
      lines.value = said
    },
  )

  function send() {
    const text = draft.value.trim()
    if (!text) return
    const connection = room.connection()
    // Returning before the draft is cleared keeps the text for a later attempt.
    if (!connection) return showOnce('Live chat will resume when you reconnect.', 'warning')
    const msg_id = talk.say(text)
    connection.emit('live:chat_message', { session_id: room.id, text, msg_id })
    draft.value = ''
    later(() => talk.giveUp(msg_id), ANSWER_TIME)
  }

  room.on('live:chat_message', message => {
    // With no sender and nobody in the spotlight both ids are undefined and would be equal; the
    // first check keeps such a line from turning gold.
    const isGold = !!message.profile_secure_id && message.profile_secure_id === goldSender()
    talk.hear(
      { ...message, nickname: message.nickname || 'Anonymous' },
      isGold || message.is_vip_gold === true,
    )
  })
  room.on('live:chat_ack', ack => {
    const answer = talk.answer(ack)
    if (!answer) return
    // To be said in other words, unless the person has begun with the next line.
    draft.value ||= answer.refused
    showOnce(shortText(ack.reason, 'Message blocked', 80), 'warning')
  })
  room.on('live:reputation_bonus', ({ delta, new_score }) =>
    showOnce(`+${delta ?? 5} reputation for fulfilling 5+ VIP requests. Score: ${new_score}`, 'success'),
  )

  return { lines: readonly(lines), draft, send }
}
