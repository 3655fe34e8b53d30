import { service } from '../page/service.ts'
import type { CallEnd, CallHistoryEntry } from '../records/calls.ts'

/** The latest first. */
export async function fetchCallHistory(): Promise<CallHistoryEntry[]> {
  const reply = await service.get<unknown>('/api/messages/call-history?limit=50')
  return Array.isArray(reply) ? reply : []
}

/** Arrives even when the page is gone, or the realtime connection. No reply is read. */
export function sendEndBeacon({ call_id, duration }: CallEnd, token: string) {
  const body = new Blob([JSON.stringify({ call_id, duration, token })], { type: 'application/json' })
  navigator.sendBeacon?.(`${window.AppConfig?.API_BASE_URL || location.origin}/api/calls/end-beacon`, body)
}
