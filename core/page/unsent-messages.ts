import type { Outgoing, UnsentMessage } from '../chat/sending.ts'
import { chatKeys } from '../storage/chat.ts'
import { type Entry, keysOf, read, write } from './unsent-entries.ts'
import { unsentFiles } from './unsent-files.ts'

const without = (entries: Entry[], clientId: string) => entries.filter(entry => entry.client_id !== clientId)

const otherOf = (key: string) =>
  key.slice((key.startsWith(chatKeys.queued) ? chatKeys.queued : chatKeys.unsent).length)

/**
 * What one person has written, in all conversations, and isn't confirmed yet: it outlives the app or page, and the
 * session.
 */
export function unsentMessages(writer: number) {
  const files = unsentFiles(writer)

  function drop(clientId: string) {
    for (const key of keysOf(chatKeys.queued, chatKeys.unsent)) {
      const entries = read(key)
      const left = without(entries, clientId)
      if (left.length < entries.length) write(key, left)
    }
  }

  /** Oldest first. Those of which nobody knows how far they came wait to be sent again. */
  function list(): Outgoing[] {
    const found = new Map<string, Outgoing>()
    for (const key of keysOf(chatKeys.unsent, chatKeys.queued)) {
      const [userId = '', secureId = ''] = otherOf(key).split(':')
      for (const { user_id = writer, status, is_unanswered, is_taken_back, after, ...entry } of read(key)) {
        if (user_id !== writer) continue
        const isRefused = status === 'failed' && !is_unanswered
        const message: UnsentMessage = {
          ...entry,
          sender_id: writer,
          recipient_id: Number(userId),
          is_mine: true,
          status: isRefused ? 'failed' : 'queued',
        }
        found.set(entry.client_id, {
          to: { userId: Number(userId), secureId: secureId === 'unknown' ? '' : secureId },
          message,
          isUnanswered: is_unanswered || status === 'sending',
          isTakenBack: is_taken_back,
          after,
        })
      }
    }
    const timeOf = ({ message }: Outgoing) => message.created_at ?? ''
    // Its last part rises with each message, also within a millisecond.
    const countOf = ({ message }: Outgoing) => Number(String(message.id).split('-').at(-1)) || 0
    return [...found.values()].sort((a, b) => timeOf(a).localeCompare(timeOf(b)) || countOf(a) - countOf(b))
  }

  return {
    list,
    /** Files and voice notes. Nobody knows whether they have arrived: their writer looks, and decides. */
    async listFiles(): Promise<Outgoing[]> {
      return (await files.list()).map(({ otherUserId, message, file, fields }) => ({
        to: { userId: Number(otherUserId), secureId: '' },
        message: { ...message, status: 'failed' },
        file,
        fields,
        isUnanswered: true,
      }))
    },
    keep({ to, message, file, fields, isUnanswered, isTakenBack, after }: Outgoing) {
      if (file) return files.keep({ otherUserId: String(to.userId), message, file, fields: fields ?? {} })
      const { id, client_id, content, message_type = 'text', created_at, reply_data = null, status } = message
      const entry: Entry = { id, client_id, content, message_type, created_at, reply_data, user_id: writer }
      if (isTakenBack) entry.is_taken_back = true
      if (isUnanswered) entry.is_unanswered = true
      if (after !== undefined) entry.after = after
      const other = `${to.userId}:${to.secureId || 'unknown'}`
      const [place, before] = [chatKeys.queued + other, chatKeys.unsent + other]
      const [here, there] = status === 'queued' ? [place, before] : [before, place]
      if (status === 'sending' || status === 'failed') entry.status = status
      // In the order in which they were written, and there before it goes here: the app may end in between.
      const entries = read(here)
      const at = entries.findIndex(each => each.client_id === client_id)
      write(here, at < 0 ? [...entries, entry] : entries.with(at, entry))
      if (read(there).length) write(there, without(read(there), client_id))
    },
    drop: ({ file, message }: Outgoing) => (file ? files.drop(message.client_id) : drop(message.client_id)),
    /** Whether something would be lost with it: signing out takes it along. */
    hasAny: async () => list().some(({ isTakenBack }) => !isTakenBack) || (await files.list()).length > 0,
  }
}
