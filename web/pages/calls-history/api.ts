/*
 * Asks for at most 50 calls; the answer may be null.
 */
import { service } from '#core/page/service.ts'
import type { CallHistoryEntry } from '#core/records/calls.ts'

export const fetchCallHistory = () =>
  service.get<CallHistoryEntry[] | null>('/api/messages/call-history?limit=50')
