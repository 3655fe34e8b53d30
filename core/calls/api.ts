import { service, type Way } from '../page/service.ts'
import type { CallEnd, CallHistoryEntry, CallPreflight } from '../records/calls.ts'
import { segment } from '../text/segment.ts'

/** Whether somebody may be called now, and what they ask for first. */
export const readPreflight = (profileSecureId: string, { get }: Way = service) =>
  get<CallPreflight>(`/api/calls/preflight/${segment(profileSecureId)}`)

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
