import type { UnsentMessage } from '../chat/sending.ts'
import { chatKeys } from '../storage/chat.ts'
import { unsentFiles } from './unsent-files.ts'

/** What the device keeps of a message that the service hasn't confirmed. */
export interface Entry
  extends Pick<UnsentMessage, 'id' | 'client_id' | 'content' | 'message_type' | 'created_at' | 'reply_data'> {
  status?: 'sending' | 'failed'
  /** No answer came, so that it may have arrived. It goes out again by itself. */
  is_unanswered?: boolean
  is_taken_back?: boolean
  after?: number
  /** Who wrote it. Entries of earlier versions don't say. */
  user_id?: number
}

export function read(key: string): Entry[] {
  try {
    const entries: unknown = JSON.parse(localStorage.getItem(key) ?? '[]')
    return Array.isArray(entries) ? entries.filter(entry => entry?.client_id && entry.content) : []
  } catch {
    return []
  }
}
export function write(key: string, entries: Entry[]) {
  try {
    if (entries.length) localStorage.setItem(key, JSON.stringify(entries))
    else localStorage.removeItem(key)
  } catch {
    // Without storage they last as long as the app, or the page, is open.
  }
}
export const keysOf = (...beginnings: string[]) =>
  Object.keys(localStorage).filter(key => beginnings.some(begin => key.startsWith(begin)))

/** Leaves nothing that one person has written on a device that others may use, nor what was only begun. */
export function forgetMessages(writer: number) {
  for (const key of keysOf(chatKeys.queued, chatKeys.unsent))
    write(
      key,
      read(key).filter(({ user_id = writer }) => user_id !== writer),
    )
  unsentFiles(writer).dropAll()
  for (const key of keysOf(`${chatKeys.draft}${writer}:`)) localStorage.removeItem(key)
}
