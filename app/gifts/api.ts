import type { GiftCatalogItem, GiftSendRequest, GiftSendResult, GiftWallet } from '#core/records/gifts.ts'
import type { RoseSendRequest } from '#core/records/roses.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

// Paid for later, a gift would come when nobody expects it any more.
const now = { now: true }

export const fetchWallet = () => api.get<GiftWallet>('/api/gifts/wallet')
export async function fetchCatalog(): Promise<GiftCatalogItem[]> {
  const reply = await api.get<GiftCatalogItem[] | { items?: GiftCatalogItem[] } | null>('/api/gifts/catalog')
  return (Array.isArray(reply) ? reply : reply?.items) ?? []
}
export const sendGift = (gift: GiftSendRequest) => api.post<GiftSendResult>('/api/gifts/send', gift, now)
export const sendRoses = (roses: RoseSendRequest) => api.post('/api/roses', roses, now)
