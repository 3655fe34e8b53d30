import type { CallHistoryEntry } from '#core/records/calls.ts'
import type { ConversationSummary } from '#core/records/chat.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

/** The latest first. */
export async function fetchConversations(): Promise<ConversationSummary[]> {
  const reply = await api.get<ConversationSummary[] | { conversations?: ConversationSummary[] } | null>(
    '/api/messages/conversations',
  )
  return (Array.isArray(reply) ? reply : reply?.conversations) ?? []
}

export async function fetchCallHistory(): Promise<CallHistoryEntry[]> {
  const reply = await api.get<unknown>('/api/messages/call-history?limit=50')
  return Array.isArray(reply) ? reply : []
}
