/*
 * Asks the backend for the person's conversations and gives them as a plain list, whichever of its
 * two shapes the reply has.
 */
import type { ConversationSummary } from '#core/records/chat.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

/** The latest first. */
export async function fetchConversations(): Promise<ConversationSummary[]> {
  const reply = await api.get<ConversationSummary[] | { conversations?: ConversationSummary[] } | null>(
    '/api/messages/conversations',
  )
  // A null reply, or an object without `conversations`, gives an empty list.
  return (Array.isArray(reply) ? reply : reply?.conversations) ?? []
}
