import { markRead } from '#core/chat/api.ts'
import { isUnread } from '#core/chat/receipts.ts'
import { isStored } from '#core/chat/thread.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { useSeen } from '#ui/thread/useSeen.ts'
import { look } from '../message/looks.ts'
import type { Thread } from './useThread.ts'

/** Tells the writer which messages were seen. */
export function useReading(thread: Thread) {
  const seen = useSeen<ChatMessage['id']>(ids => {
    const unread = ids.filter(id => {
      const message = thread.find(id)
      return message && isUnread(message)
    })
    if (unread.length) void markSeen(unread.map(Number))
  })

  const note = (message: ChatMessage) => {
    message.read_at ??= new Date().toISOString()
    message.status = 'read'
  }
  async function markSeen(ids: number[]) {
    try {
      await markRead(ids)
    } catch {
      return
    }
    for (const message of ids.map(thread.find)) if (message) note(message)
  }

  /** For every message that is drawn. */
  function watch(element: Element, message: ChatMessage) {
    if (isUnread(message) && isStored(message)) seen.watch(element, message.id)
  }

  /** A look at what can be looked at once: the backend destroys it soon after. Nobody destroys what they sent. */
  async function reveal(id: ChatMessage['id']) {
    const message = thread.find(id)
    if (!message) return
    message._revealed = true
    if (!message.is_mine && (await look(id))) note(message)
  }

  return { watch, unwatch: seen.unwatch, reveal }
}
export type Reading = ReturnType<typeof useReading>
