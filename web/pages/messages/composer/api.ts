/*
 * Sends messages now or for later, and fetches those scheduled for one person. All three go
 * through the shared service client; the type of a scheduled message leaves out client_id and
 * requires scheduled_at, and its request is marked with now.
 */
import type { RequestOptions } from '#core/globals/session.ts'
import { service } from '#core/page/service.ts'
import type { ChatMessage, ScheduledMessage, SendMessageRequest } from '#core/records/chat.ts'
import { segment } from '#core/text/segment.ts'

/** The stored message, or the parts of it that are new. */
export type SentMessage = Partial<ChatMessage>

export const postMessage = (message: SendMessageRequest, options?: RequestOptions) =>
  service.post<SentMessage>('/api/messages/send', message, options)

/** `scheduled_at` is UTC. */
export const postScheduled = (
  message: Omit<SendMessageRequest, 'client_id'> & Pick<ScheduledMessage, 'scheduled_at'>,
) =>
  service.post<Pick<ScheduledMessage, 'scheduled_at'>>('/api/messages/schedule', message, {
    now: true,
  })
export const fetchScheduled = (userId: number) =>
  service.get<ScheduledMessage[]>(`/api/messages/scheduled/${segment(userId)}`)
