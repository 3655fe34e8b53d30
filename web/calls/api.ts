import type { CallEnd, CallPreflight } from '#core/records/calls.ts'
import { segment } from '#core/text/segment.ts'
import { jsonOf } from '#web/http/api-error.ts'
import { directRequest, PATIENCE } from '#web/http/direct.ts'

/** Whether somebody may be called now, and what they ask for first. */
export async function readPreflight(profileSecureId: string) {
  const signal = AbortSignal.timeout(PATIENCE)
  const address = `/api/calls/preflight/${segment(profileSecureId)}`
  return jsonOf<CallPreflight>(await directRequest(address, { signal }), '')
}

/** Arrives even when the page is gone. No reply is read. */
export function sendEndBeacon({ call_id, duration }: CallEnd, accessToken: string) {
  const body = new Blob([JSON.stringify({ call_id, duration, token: accessToken })], {
    type: 'application/json',
  })
  navigator.sendBeacon?.(`${window.AppConfig?.API_BASE_URL || location.origin}/api/calls/end-beacon`, body)
}
