import { isStored } from '#core/chat/thread.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { shallowPersonal } from '../../session/personal.ts'
import { whoIsHere } from '../../session/who-is-here.ts'

const MOST = 15

interface CachedThread {
  messages: ChatMessage[]
  hasMore: boolean
}

/** The threads of the latest conversations by the other person's id, the newest last: a chat opens with them at once. */
const chatThreadCache = shallowPersonal(() => new Map<string, CachedThread>())

export const cachedThread = (userId: string) => chatThreadCache.value.get(userId)

export function cacheThread(userId: string, messages: ChatMessage[], hasMore: boolean) {
  const stored = messages.filter(isStored)
  if (whoIsHere() === null || !stored.length) return
  const cache = chatThreadCache.value
  cache.delete(userId)
  cache.set(userId, { messages: stored, hasMore })
  for (const oldest of [...cache.keys()].slice(0, -MOST)) cache.delete(oldest)
}
