import type { CallHistoryEntry } from '#core/records/calls.ts'

export const fetchCallHistory = () =>
  window.ApiUtils!.get<CallHistoryEntry[] | null>('/api/messages/call-history?limit=50')
