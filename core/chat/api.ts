import type { ApiErrorShape, RequestOptions } from '../globals/session.ts'
import { service } from '../page/service.ts'
import type {
  ChatMessage,
  ChatRiskContext,
  ConversationSummary,
  MessageReaction,
  MessageSafetyAlert,
  ScheduledMessage,
  SendMessageRequest,
} from '../records/chat.ts'
import type { PresenceStatus } from '../records/discovery.ts'
import { segment } from '../text/segment.ts'
import { within } from '../time/within.ts'

/** Milliseconds: 25 MB take their time. */
const LONGEST_UPLOAD = 600_000

/** Their number, or the same as an address has it. */
export type UserId = number | string

/** The latest first. */
export async function fetchConversations(): Promise<ConversationSummary[]> {
  const reply = await service.get<ConversationSummary[] | { conversations?: ConversationSummary[] }>(
    '/api/messages/conversations',
  )
  return Array.isArray(reply) ? reply : (reply.conversations ?? [])
}

interface Page {
  limit: number
  /** Messages that are newer. */
  offset: number
  signal?: AbortSignal
}
/** In any order. A conversation that nobody has begun yet is refused as missing. */
export async function fetchMessages(
  userId: UserId,
  profileSecureId: string,
  { limit, offset, signal }: Page,
): Promise<ChatMessage[]> {
  const address = `/api/messages/conversation/${segment(userId)}/${profileSecureId && segment(profileSecureId)}`
  try {
    const reply = await service.get<ChatMessage[] | { messages?: ChatMessage[] }>(
      `${address}?limit=${limit}&offset=${offset}`,
      { signal },
    )
    return Array.isArray(reply) ? reply : (reply.messages ?? [])
  } catch (error) {
    if ((error as ApiErrorShape).status === 404) return []
    throw error
  }
}
/** Enough to tell whether one that was just sent has arrived. */
export const fetchNewest = ({ userId, secureId }: { userId: UserId; secureId: string }) =>
  fetchMessages(userId, secureId, { limit: 30, offset: 0 })

/** The reply to sending something: the stored message, or only the parts of it that are new. */
export type SentMessage = Partial<ChatMessage>

export const sendMessage = (message: SendMessageRequest) =>
  service.post<SentMessage>('/api/messages/send', message)
/** The reply to a file names it, too. */
export const uploadFile = (form: FormData) =>
  service.upload<SentMessage & { filename?: string }>('/api/messages/upload-file', form, {
    timeoutMs: LONGEST_UPLOAD,
  })

/** Milliseconds until all of a file must be here. */
const LONGEST_FETCH = 60_000
/** Files are known by a message's own id or its `file_id`. */
export const requestFile = (id: ChatMessage['id'], options: RequestOptions) =>
  window.ApiUtils!.request(`/api/messages/file/${segment(id)}`, options)
/** What was there for one look only is refused as missing, with `status` 404: `isSpent` says that it was looked at here. */
export async function fetchFile(
  id: ChatMessage['id'],
  isSpent: boolean | undefined,
  options: RequestOptions,
): Promise<Blob> {
  const reply = isSpent ? undefined : await requestFile(id, options)
  const bytes = reply?.ok ? await within(LONGEST_FETCH, reply.blob()) : undefined
  if (!bytes)
    throw Object.assign(new Error('The file cannot be had'), { status: isSpent ? 404 : reply?.status })
  return bytes
}

export const deleteMessage = (id: ChatMessage['id']) => service.del(`/api/messages/delete/${segment(id)}`)

/** All that the message has now. */
type Reactions = { reactions?: MessageReaction[] } | null
const reactions = (id: ChatMessage['id']) => `/api/messages/${segment(id)}/reactions`
export const addReaction = (id: ChatMessage['id'], emoji: string) =>
  service.post<Reactions>(reactions(id), { emoji })
export const removeReaction = (id: ChatMessage['id']) => service.del<Reactions>(reactions(id))

export const markRead = (message_ids: number[], options?: RequestOptions) =>
  service.post('/api/messages/mark-read', { message_ids }, options)
/** All that this person has written, whether it was loaded or not. */
export const markConversationRead = (userId: UserId, options?: RequestOptions) =>
  service.post(`/api/messages/mark-read-conversation/${segment(userId)}`, undefined, options)
export const fetchPresence = (userId: UserId) =>
  service.get<PresenceStatus | null>(`/api/messages/online-status/${segment(userId)}`)

/** `scheduled_at` is UTC. */
export const scheduleMessage = (
  message: Omit<SendMessageRequest, 'client_id'> & Pick<ScheduledMessage, 'scheduled_at'>,
) =>
  service.post<Pick<ScheduledMessage, 'scheduled_message_id' | 'scheduled_at'>>(
    '/api/messages/schedule',
    message,
  )
export async function fetchScheduled(userId: UserId): Promise<ScheduledMessage[]> {
  const reply = await service.get<unknown>(`/api/messages/scheduled/${segment(userId)}`)
  return Array.isArray(reply) ? reply : []
}
export const cancelScheduled = (id: number) => service.del(`/api/messages/scheduled/${segment(id)}`)

export const fetchRisk = (userId: UserId) =>
  service.get<ChatRiskContext | null>(`/api/education/chat-context/${segment(userId)}`)
/** What the service finds suspicious in this person's messages, but for the given ones. */
export const fetchAlerts = (userId: UserId, dismissed: string[] = []) =>
  service.get<MessageSafetyAlert[] | null>(
    `/api/messages/safety-alerts/${segment(userId)}${dismissed.length ? `?dismissed_ids=${dismissed.map(segment)}` : ''}`,
  )

interface ModerationSettings {
  /** Whether the person wants to be told. */
  ai_moderation_enabled?: boolean
}
const moderation = '/api/messages/moderation-settings'
export const fetchModeration = () => service.get<ModerationSettings | null>(moderation)
export const saveModeration = (settings: ModerationSettings) => service.put(moderation, settings)
