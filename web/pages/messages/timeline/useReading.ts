/*
 * Marks messages as read once `useSeen` reports them: those still unread go out in one request,
 * and the thread and the conversation's count change after it succeeds.
 */
import { isUnread } from '#core/chat/receipts.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { useSeen } from '#ui/thread/useSeen.ts'
import { countRead } from '../conversations/list.ts'
import { markRead } from './api.ts'
import { changeMessage, findMessage } from './messages.ts'

/** Tells the writer which messages were seen. */
export function useReading() {
  const { watch, unwatch } = useSeen<ChatMessage['id']>(async ids => {
    const unread = ids.filter(id => {
      const message = findMessage(id)
      return message && isUnread(message)
    })
    // With nothing unread this finds no message and ends here. Otherwise the first sender stands
    // for the whole batch.
    const partner = findMessage(unread[0])?.sender_id
    if (!partner) return
    try {
      await markRead(unread.map(Number))
    } catch {
      // Thread and count stay as they were.
      return
    }
    const read_at = new Date().toISOString()
    for (const id of unread) changeMessage(id, { status: 'read', read_at })
    countRead(partner, unread.length)
  })
  return {
    unwatch,
    /** For every message that is drawn. */
    watch(element: Element, message: Readonly<ChatMessage>) {
      if (isUnread(message)) watch(element, message.id)
    },
  }
}
export type Reading = ReturnType<typeof useReading>
