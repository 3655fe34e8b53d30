import { isStored } from '../chat/thread.ts'
import type { ChatMessage } from '../records/chat.ts'
import { chatKeys } from '../storage/chat.ts'
import { unsentFiles } from './unsent-files.ts'

/** Somebody's own message that the backend hasn't confirmed. */
export type UnsentMessage = ChatMessage & { client_id: string }

/** What the device keeps of it. */
interface Entry
  extends Pick<UnsentMessage, 'id' | 'client_id' | 'content' | 'message_type' | 'created_at' | 'reply_data'> {
  status?: 'sending' | 'failed'
  /** No answer came, so that it may have arrived. It goes out again by itself. */
  is_unanswered?: boolean
  /** Who wrote it. Entries of earlier versions don't say. */
  user_id?: number
}

export const isUnsent = (message: ChatMessage): message is UnsentMessage =>
  !isStored(message) && !!message.client_id && ['sending', 'queued', 'failed'].includes(message.status!)

function read(key: string): Entry[] {
  try {
    const entries: unknown = JSON.parse(localStorage.getItem(key) ?? '[]')
    return Array.isArray(entries) ? entries.filter(entry => entry?.client_id && entry.content) : []
  } catch {
    return []
  }
}
function write(key: string, entries: Entry[]) {
  try {
    if (entries.length) localStorage.setItem(key, JSON.stringify(entries))
    else localStorage.removeItem(key)
  } catch {
    // Without storage they last as long as the chat, or the page, is open.
  }
}

/** What one person wrote to another and isn't confirmed yet: it outlives the chat, the app or page, and the session. */
export function unsentMessages(writer: number, otherUserId: string, profileSecureId: string) {
  const other = `${otherUserId}:${profileSecureId || 'unknown'}`
  const queued = chatKeys.queued + other
  const begun = chatKeys.unsent + other
  // The chat may have been open at an address without the secure id. What is kept here counts more.
  const unnamed = `${otherUserId}:unknown`
  const places = new Set([chatKeys.unsent + unnamed, chatKeys.queued + unnamed, begun, queued])
  const isOwn = ({ user_id }: Entry) => (user_id ?? writer) === writer

  return {
    /** Oldest first. Those of which nobody knows how far they came wait to be sent again. */
    list(): UnsentMessage[] {
      const entries = new Map(
        [...places]
          .flatMap(read)
          .filter(isOwn)
          .map(entry => [entry.client_id, entry]),
      )
      return [...entries.values()]
        .sort((a, b) => (a.created_at ?? '').localeCompare(b.created_at ?? ''))
        .map(({ user_id, status, is_unanswered, ...entry }) => ({
          ...entry,
          sender_id: writer,
          recipient_id: Number(otherUserId),
          is_mine: true,
          status: status === 'failed' && !is_unanswered ? 'failed' : 'queued',
        }))
    },
    keep(
      { id, client_id, content, message_type = 'text', created_at, reply_data = null, status }: UnsentMessage,
      is_unanswered?: boolean,
    ) {
      const entry: Entry = { id, client_id, content, message_type, created_at, reply_data, user_id: writer }
      const [place, other] = status === 'queued' ? [queued, begun] : [begun, queued]
      if (status !== 'queued') Object.assign(entry, { status, is_unanswered })
      const without = (key: string) => read(key).filter(each => each.client_id !== client_id)
      // In the order in which they were written, and there before it goes here: the app may end in between.
      const entries = read(place)
      const at = entries.findIndex(each => each.client_id === client_id)
      write(place, at < 0 ? [...entries, entry] : entries.with(at, entry))
      if (read(other).length) write(other, without(other))
    },
    drop(clientId: string) {
      for (const key of places) {
        const entries = read(key)
        const left = entries.filter(entry => entry.client_id !== clientId)
        if (left.length < entries.length) write(key, left)
      }
    },
  }
}

/** With whom there may be such messages, whoever wrote them. */
export function unsentConversations(): { otherUserId: string; profileSecureId: string }[] {
  const others = Object.keys(localStorage).flatMap(key => {
    const begin = [chatKeys.queued, chatKeys.unsent].find(begin => key.startsWith(begin))
    return begin ? key.slice(begin.length) : []
  })
  return [...new Set(others)].map(other => {
    const [otherUserId = '', profileSecureId = ''] = other.split(':')
    return { otherUserId, profileSecureId }
  })
}

/** Leaves nothing of them on a device that others may use. */
export function forgetUnsent(writer: number): void {
  for (const { otherUserId, profileSecureId } of unsentConversations()) {
    const kept = unsentMessages(writer, otherUserId, profileSecureId)
    for (const { client_id } of kept.list()) kept.drop(client_id)
  }
  unsentFiles(writer).dropAll()
}
