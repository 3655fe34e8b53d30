import { service } from '#core/page/service.ts'
import type { ConversationSummary } from '#core/records/chat.ts'
import type { PresenceStatus } from '#core/records/discovery.ts'
import { segment } from '#core/text/segment.ts'
import { byOwnWill } from '../start/first-touch.ts'
import type { FoundUser } from './new.ts'

/** Newest first. */
export const fetchConversations = () => service.get<ConversationSummary[]>('/api/messages/conversations')

/** All that this person has written, whether the page has loaded it or not. */
export async function markConversationRead(userId: number) {
  await byOwnWill()
  await window.ApiUtils!.request(`/api/messages/mark-read-conversation/${segment(userId)}`, {
    method: 'POST',
  })
}

export const fetchPresence = (userId: number) =>
  service.get<PresenceStatus | null>(`/api/messages/online-status/${segment(userId)}`)

/** At most eight people whose names hold the text. The list may come in a record. */
export async function searchUsers(text: string): Promise<FoundUser[]> {
  const reply = await service.get<FoundUser[] | { users?: FoundUser[]; results?: FoundUser[] } | null>(
    `/api/search/users?q=${encodeURIComponent(text)}&limit=8`,
  )
  return (Array.isArray(reply) ? reply : (reply?.users ?? reply?.results)) ?? []
}
