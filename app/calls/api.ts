import type { CallEnd, CallPreflight } from '#core/records/calls.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../session/useApi.ts'

/** Whether somebody may be called now, and what they ask for first. */
export const readPreflight = (profileSecureId: string) =>
  useApi().get<CallPreflight>(`/api/calls/preflight/${segment(profileSecureId)}`)

/** Arrives even when the page is gone, or the realtime connection. */
export function sendEndBeacon(end: CallEnd, accessToken: string) {
  const body = new Blob([JSON.stringify({ ...end, token: accessToken })], { type: 'application/json' })
  navigator.sendBeacon(`${window.AppConfig?.API_BASE_URL || location.origin}/api/calls/end-beacon`, body)
}
