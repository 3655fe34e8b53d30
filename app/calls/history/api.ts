/*
 * Asks the backend for at most 50 past calls; a reply that isn't an array counts as none.
 */
import type { CallHistoryEntry } from '#core/records/calls.ts'
import { useApi } from '../../session/useApi.ts'

export async function fetchCallHistory(): Promise<CallHistoryEntry[]> {
  const reply = await useApi().get<unknown>('/api/messages/call-history?limit=50')
  return Array.isArray(reply) ? reply : []
}
