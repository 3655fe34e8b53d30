import { onScopeDispose, ref, toRaw } from 'vue'
import { fetchMessages } from '#core/chat/api.ts'
import { furthest } from '#core/chat/receipts.ts'
import { isStored, join, received, renewed, withOlder } from '#core/chat/thread.ts'
import type { ChatMessage, MessageStatus } from '#core/records/chat.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { sameSession } from '../../session/same-session.ts'
import { useProfile } from '../../session/useProfile.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import { ownSending } from '../sending/outgoing.ts'
import { cachedThread, cacheThread } from './thread-cache.ts'

const PAGE = 30
/** The most that one reload asks for. */
const LONGEST_RELOAD = 200
/** The most that stays when something is added. */
const MOST = 500
/** Milliseconds that lie between two reloads at least: what asks for them comes in bursts. */
const PAUSE = 1000
/** Milliseconds until older messages that didn't come are asked for again, while their reader waits for them. */
const AGAIN = 3000

interface Options {
  otherUserId: string
  profileSecureId: string
  /** Whether somebody reads at the end: nothing is cut off before the eyes of who reads further up. */
  isAtEnd: () => boolean
  /** It has been read anew. `before`: the messages as they were. */
  onRead?: (before: ChatMessage[]) => unknown
}

/** The messages of one conversation, oldest first: what the backend has, and what was written here since. */
export function useThread({ otherUserId, profileSecureId, isAtEnd, onRead }: Options) {
  const { profile } = useProfile()
  const isLeft = useIsLeft()
  const isSame = sameSession()
  const messages = ref<ChatMessage[]>([])
  const hasMore = ref(false)
  const isLoading = ref(false)
  const isLoadingOlder = ref(false)
  const error = ref('')
  /** News about messages that aren't here yet: it can overtake them. */
  const early = new Map<string, MessageStatus>()

  const cached = cachedThread(otherUserId)
  if (cached) {
    messages.value = cached.messages
    hasMore.value = cached.hasMore
  }

  const me = () => Number(whoIsHere())
  function isOwn({ sender_profile_secure_id: sender, sender_id }: ChatMessage) {
    const own = profile.value?.profile_secure_id
    return own && sender ? sender === own : Number(sender_id) === me()
  }
  const owned = (message: ChatMessage): ChatMessage => ({ ...received(message), is_mine: isOwn(message) })

  const find = (id: unknown) =>
    messages.value[toRaw(messages.value).findIndex(message => String(message.id) === String(id))]

  /** Adds a message, or puts it in the place of what is already here of it. */
  function put(message: ChatMessage) {
    const known = early.get(String(message.id))
    early.delete(String(message.id))
    const status = furthest(known, message.status) ?? message.status
    const all = join(toRaw(messages.value), [{ ...message, status }])
    const tooMany = all.length - MOST
    if (tooMany > 0 && all.length > messages.value.length && isAtEnd()) {
      let left = tooMany
      messages.value = all.filter(each => !isStored(each) || left-- <= 0)
      hasMore.value = true
    } else messages.value = all
  }

  function remove(message: ChatMessage | undefined) {
    messages.value = messages.value.filter(each => each !== message)
  }

  /** By which a message can be told from those that are written now; nothing before the thread was read. */
  const newestId = () => (readAt > 0 ? Math.max(0, ...stored().map(({ id }) => Number(id) || 0)) : undefined)

  /** For one that was taken out and is there after all. */
  function putBack(message: ChatMessage) {
    messages.value = withOlder(toRaw(messages.value), [message])
  }

  function setStatus(ids: unknown[], status: MessageStatus) {
    for (const id of ids) {
      const message = find(id)
      if (message) message.status = furthest(message.status, status)
      else early.set(String(id), status)
    }
  }

  const stored = () => messages.value.filter(isStored)
  let latest = Promise.resolve(false)
  let next: Promise<boolean> | undefined
  /** Not by the phone's clock, which can be set back. */
  let readAt = Number.NEGATIVE_INFINITY

  /**
   * Reads the newest messages anew, once for all who ask until then: what has just happened may be missing in a reply
   * that is on its way. Tells whether it did.
   */
  function reload(): Promise<boolean> {
    next ??= (async () => {
      await latest
      const rest = readAt + PAUSE - performance.now()
      if (rest > 0) await new Promise(resolve => setTimeout(resolve, rest))
      next = undefined
      if (isLeft() || !isSame()) return false
      latest = read()
      return latest
    })()
    return next
  }

  async function read(): Promise<boolean> {
    const isEmpty = !messages.value.length
    const before = [...toRaw(messages.value)]
    isLoading.value = !before.some(isStored)
    error.value = ''
    const limit = isEmpty ? PAGE : Math.min(Math.max(stored().length, PAGE), LONGEST_RELOAD)
    try {
      const page = (await fetchMessages(otherUserId, profileSecureId, { limit, offset: 0 })).map(owned)
      // What is being sent may be among them already. Only its own answer tells which one it is.
      if (page.some(message => message.is_mine && !find(message.id)))
        await ownSending().answered(Number(otherUserId))
      if (!isSame()) return false
      const isAll = page.length < limit
      const first = stored()[0]?.id
      messages.value = renewed(toRaw(messages.value), page, isAll, before)
      // What was known of the beginning holds as long as the thread begins there.
      if (isAll || first !== stored()[0]?.id) hasMore.value = !isAll
      readAt = performance.now()
      keep()
      if (isLeft()) return false
      void onRead?.(before)
      return true
    } catch {
      if (!messages.value.length) error.value = 'Could not load messages. Please try again.'
      // Who writes all the same gets the conversation with the older messages.
      if (!stored().length) hasMore.value = true
      return false
    } finally {
      isLoading.value = false
    }
  }

  /** Tells whether it could. */
  async function loadOlder(): Promise<boolean> {
    if (isLoadingOlder.value || !hasMore.value) return false
    isLoadingOlder.value = true
    let isRead = false
    try {
      const page = await fetchMessages(otherUserId, profileSecureId, { limit: PAGE, offset: stored().length })
      messages.value = withOlder(toRaw(messages.value), page.map(owned))
      hasMore.value = page.length >= PAGE
      isRead = true
    } catch {
      // Whoever still looks at the beginning would ask again at once.
      await new Promise(resolve => setTimeout(resolve, AGAIN))
    }
    isLoadingOlder.value = false
    return isRead
  }

  /** For the next opening. */
  const keep = () => isSame() && cacheThread(otherUserId, toRaw(messages.value), hasMore.value)
  onScopeDispose(keep)

  return {
    messages,
    hasMore,
    isLoading,
    isLoadingOlder,
    error,
    find,
    put,
    remove,
    putBack,
    newestId,
    setStatus,
    reload,
    loadOlder,
  }
}
export type Thread = ReturnType<typeof useThread>
