import type { CallEnd } from '#core/records/calls.ts'
import { directRequest } from '#web/http/direct.ts'

/** Arrives even when the page is gone. No reply is read. */
export function sendEndBeacon({ call_id, duration }: CallEnd, accessToken: string) {
  const body = new Blob([JSON.stringify({ call_id, duration, token: accessToken })], {
    type: 'application/json',
  })
  navigator.sendBeacon?.(`${window.AppConfig?.API_BASE_URL || location.origin}/api/calls/end-beacon`, body)
}

export const fetchCatalog = () =>
  directRequest('/api/gifts/catalog', { headers: { 'Content-Type': 'application/json' } })
