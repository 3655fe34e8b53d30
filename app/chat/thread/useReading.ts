import { onScopeDispose } from 'vue'
import { isUnread } from '#core/chat/receipts.ts'
import { isStored } from '#core/chat/thread.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { markRead } from '../api.ts'
import type { Thread } from './useThread.ts'

/** Milliseconds in which more may come into sight before the writer is told. */
const PAUSE = 300

/** Tells the writer which messages were seen. */
export function useReading(thread: Thread) {
  const watched = new Map<Element, ChatMessage['id']>()
  const seen: number[] = []
  let timer: ReturnType<typeof setTimeout> | undefined

  const observer = new IntersectionObserver(
    entries => {
      const before = seen.length
      for (const { target, isIntersecting } of entries) {
        if (!isIntersecting) continue
        const message = thread.find(watched.get(target))
        unwatch(target)
        if (message && isUnread(message)) seen.push(Number(message.id))
      }
      if (seen.length === before) return
      clearTimeout(timer)
      timer = setTimeout(tell, PAUSE)
    },
    { threshold: 0.5 },
  )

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
  const tell = () => void markSeen(seen.splice(0))

  /** For every message that is drawn. */
  function watch(element: Element, message: ChatMessage) {
    if (!isUnread(message) || !isStored(message)) return
    watched.set(element, message.id)
    observer.observe(element)
  }
  function unwatch(element: Element) {
    watched.delete(element)
    observer.unobserve(element)
  }

  /** A look at what can be looked at once: the backend destroys it soon after. Nobody destroys what they sent. */
  async function reveal(id: ChatMessage['id']) {
    const message = thread.find(id)
    if (!message) return
    if (message.is_mine || (await markSeen([Number(id)]))) message._revealed = true
  }

  onScopeDispose(() => {
    observer.disconnect()
    clearTimeout(timer)
  })
  return { watch, unwatch, reveal }
}
export type Reading = ReturnType<typeof useReading>
