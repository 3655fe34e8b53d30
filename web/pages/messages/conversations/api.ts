import type { ConversationSummary } from '#core/records/chat.ts'
import type { PresenceStatus } from '#core/records/discovery.ts'
import { segment } from '#core/text/segment.ts'

/** Newest first. */
export const fetchConversations = () =>
  window.ApiUtils!.get<ConversationSummary[]>('/api/messages/conversations')

/** All that this person has written, whether the page has loaded it or not. */
export const markConversationRead = (userId: number) =>
  window.ApiUtils!.request(`/api/messages/mark-read-conversation/${segment(userId)}`, { method: 'POST' })

export const fetchPresence = (userId: number) =>
  window.ApiUtils!.get<PresenceStatus | null>(`/api/messages/online-status/${segment(userId)}`)
