import type { GiftCatalogItem, GiftSendRequest, GiftSendResult, GiftWallet } from '#core/records/gifts.ts'
import type { RoseSendRequest } from '#core/records/roses.ts'
import { segment } from '#core/text/segment.ts'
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

export const openGift = (id: number | string) =>
  api.post<{ opened_at?: string } | null>(`/api/gifts/${segment(id)}/open`)
export interface OpenedGift {
  gift_transaction_id: number | string
  opened_at: string
}
export const openGifts = (gift_transaction_ids: (number | string)[]) =>
  api.post<OpenedGift[] | null>('/api/gifts/open-bulk', { gift_transaction_ids })

export const sendRoses = (roses: RoseSendRequest) => api.post('/api/roses', roses, now)
