import type { CallEnd } from '#core/records/calls.ts'
import type { GiftSendRequest } from '#core/records/gifts.ts'
import { directPost, directRequest } from '#web/http/direct.ts'

/** Arrives even when the page is gone. No reply is read. */
export function sendEndBeacon({ call_id, duration }: CallEnd, accessToken: string) {
  const body = new Blob([JSON.stringify({ call_id, duration, token: accessToken })], {
    type: 'application/json',
  })
  navigator.sendBeacon?.(`${window.AppConfig?.API_BASE_URL || location.origin}/api/calls/end-beacon`, body)
}

const headers = { 'Content-Type': 'application/json' }
export const fetchWallet = () => directRequest('/api/gifts/wallet', { headers })
export const fetchCatalog = () => directRequest('/api/gifts/catalog', { headers })
export const sendGift = (gift: GiftSendRequest) => directPost('/api/gifts/send', gift)
