/*
 * Gathers the chat's requests to the backend, all through one shared client. User and message ids
 * pass through segment() before they enter a path. Replies that can vary in shape are brought to
 * plain arrays here, so callers need no checks of their own. Failures are passed on to the caller,
 * except for a conversation that does not exist yet, which reads as empty.
 */
import type { ApiErrorShape } from '#core/globals/session.ts'
import type {
  ChatMessage,
  ChatRiskContext,
  MessageReaction,
  ScheduledMessage,
  SendMessageRequest,
} from '#core/records/chat.ts'
import type { PresenceStatus } from '#core/records/discovery.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

/** The newest messages but `offset`, in any order. A conversation that nobody has begun yet is refused as missing. */
export async function fetchMessages(
  userId: string,
  profileSecureId: string,
  page: { limit: number; offset: number },
): Promise<ChatMessage[]> {
  // The conversation is addressed by both ids of the other person, the user id first and the
  // secure profile id after it.
  const address = `/api/messages/conversation/${segment(userId)}/${segment(profileSecureId)}`
  try {
    const reply = await api.get<ChatMessage[] | { messages?: ChatMessage[] } | null>(
      `${address}?limit=${page.limit}&offset=${page.offset}`,
    )
    // The list may come bare or under messages. A null reply, or an object without messages, gives
    // an empty array.
    return (Array.isArray(reply) ? reply : reply?.messages) ?? []
  } catch (error) {
    // Only a 404 means an empty conversation. Other failures are thrown again, or a lost
    // connection would look like a chat without messages.
    if ((error as ApiErrorShape).status === 404) return []
    throw error
  }
}

/** The reply to sending something: the stored message, or only the parts of it that are new. */
export type SentMessage = Partial<ChatMessage>

/**
 * The reply may be null or partial, so callers must keep their own copy of the message and merge
 * into it what comes back.
 */
export const sendMessage = (message: SendMessageRequest) =>
  api.post<SentMessage | null>('/api/messages/send', message)
export const uploadFile = (form: FormData) =>
  api.upload<SentMessage | null>('/api/messages/upload-file', form)
export const deleteMessage = (id: ChatMessage['id']) => api.del(`/api/messages/delete/${segment(id)}`)

/**
 * Adding and removing share this address and differ in the method alone. Removal names no emoji,
 * just the message.
 */
const reactions = (id: ChatMessage['id']) => `/api/messages/${segment(id)}/reactions`
export const addReaction = (id: ChatMessage['id'], emoji: string) =>
  api.post<{ reactions?: MessageReaction[] } | null>(reactions(id), { emoji })
export const removeReaction = (id: ChatMessage['id']) =>
  api.del<{ reactions?: MessageReaction[] } | null>(reactions(id))

export const markRead = (message_ids: number[]) => api.post('/api/messages/mark-read', { message_ids })
export const markConversationRead = (userId: string) =>
  api.post(`/api/messages/mark-read-conversation/${segment(userId)}`)
export const fetchPresence = (userId: string) =>
  api.get<PresenceStatus | null>(`/api/messages/online-status/${segment(userId)}`)

/**
 * The type leaves out client_id, which an immediate message carries, and asks for scheduled_at
 * instead. The reply is typed with the new id alone, so the full entry has to come from the list.
 */
export const scheduleMessage = (message: Omit<SendMessageRequest, 'client_id'> & { scheduled_at: string }) =>
  api.post<Pick<ScheduledMessage, 'scheduled_message_id'>>('/api/messages/schedule', message)
export async function fetchScheduled(userId: string): Promise<ScheduledMessage[]> {
  // Typed as unknown because the shape is checked here: whatever is not an array counts as nothing
  // scheduled, while a failed request still rejects.
  const reply = await api.get<unknown>(`/api/messages/scheduled/${segment(userId)}`)
  return Array.isArray(reply) ? reply : []
}
export const cancelScheduled = (id: number) => api.del(`/api/messages/scheduled/${segment(id)}`)

/**
 * Null is a possible answer, and errors are not caught here; useRisk handles both and keeps the
 * advice it already had.
 */
export const fetchRisk = (userId: string) =>
  api.get<ChatRiskContext | null>(`/api/education/chat-context/${segment(userId)}`)
