import { isUnread } from '#core/chat/receipts.ts'
import { isStored } from '#core/chat/thread.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { useSeen } from '#ui/thread/useSeen.ts'
import { markRead } from '../api.ts'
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

  async function markSeen(ids: number[]): Promise<boolean> {
    const isTold = await markRead(ids).then(
      () => true,
      () => false,
    )
    if (isTold)
      for (const message of ids.map(thread.find))
        if (message) {
          message.read_at ??= new Date().toISOString()
          message.status = 'read'
        }
    return isTold
  }

  /** For every message that is drawn. */
  function watch(element: Element, message: ChatMessage) {
    if (isUnread(message) && isStored(message)) seen.watch(element, message.id)
  }

  /** A look at what can be looked at once: the backend destroys it soon after. Nobody destroys what they sent. */
  async function reveal(id: ChatMessage['id']) {
    const message = thread.find(id)
    if (!message) return
    if (message.is_mine || (await markSeen([Number(id)]))) message._revealed = true
  }

  return { watch, unwatch: seen.unwatch, reveal }
}
export type Reading = ReturnType<typeof useReading>
