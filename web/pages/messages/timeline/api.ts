import type { ChatMessage, ConversationSummary } from '#core/records/chat.ts'
import { segment } from '#core/text/segment.ts'
import { byOwnWill } from '../start/first-touch.ts'

type Partner = Pick<ConversationSummary, 'other_user_id' | 'other_profile_secure_id'>
interface Page {
  limit: number
  /** Messages that are newer. */
  offset: number
  signal?: AbortSignal
}

/** In any order. Empty for a conversation that nobody has begun yet. */
export async function fetchMessages(
  { other_user_id, other_profile_secure_id }: Partner,
  { limit, offset, signal }: Page,
): Promise<ChatMessage[]> {
  const id = other_profile_secure_id && segment(other_profile_secure_id)
  const address = `/api/messages/conversation/${segment(other_user_id)}/${id}`
  const reply = await window.ApiUtils!.request(`${address}?limit=${limit}&offset=${offset}`, { signal })
  if (reply.status === 404) return []
  const messages: unknown = reply.ok && (await reply.json())
  if (!Array.isArray(messages)) throw new Error(`The thread cannot be read: ${reply.status}`)
  return messages
}

/** Refused or not, the messages have been seen here. */
export async function markRead(message_ids: number[]) {
  await byOwnWill()
  await window.ApiUtils!.request('/api/messages/mark-read', {
    method: 'POST',
    body: JSON.stringify({ message_ids }),
  })
}
