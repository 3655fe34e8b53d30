import type { GiftCatalogItem, GiftSendRequest, GiftSendResult, GiftWallet } from '#core/records/gifts.ts'
import { ApiError, jsonOf } from '../http/api-error.ts'
import { directRequest } from '../http/direct.ts'

export const fetchCatalog = async () =>
  jsonOf<GiftCatalogItem[]>(await directRequest('/api/gifts/catalog'), 'Failed to load catalog')
export const fetchWallet = async () =>
  jsonOf<GiftWallet>(await directRequest('/api/gifts/wallet'), 'Failed to load wallet')

export async function sendGift(gift: GiftSendRequest): Promise<GiftSendResult> {
  // Nothing has been sent then, and nobody has to ask whether it arrived.
  if (!navigator.onLine) throw new ApiError('', { isOffline: true })
  const reply = await directRequest('/api/gifts/send', {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(gift),
  })
  return jsonOf(reply, '')
}
