/*
 * Sends the requests about gifts, the wallet and roses through one shared client. Lists and the
 * unopened count get a default when the reply is null or lacks them, while other replies are
 * handed on as they came. A request that fails still rejects, so callers must handle that
 * themselves.
 */
import { LATER } from '#core/page/service.ts'
import type {
  CashoutRequest,
  CashoutResult,
  GiftCatalogItem,
  GiftRecipient,
  GiftSendRequest,
  GiftSendResult,
  GiftWallet,
  InventoryItem,
} from '#core/records/gifts.ts'
import type { RoseSendRequest } from '#core/records/roses.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../session/useApi.ts'

export { fetchHistory, fetchTransactions } from '#core/gifts/api.ts'

const api = useApi()

/** A reply of another shape is an empty list. */
async function listOf<T>(path: string): Promise<T[]> {
  // Only the outer shape is checked; the entries are not compared with T.
  const reply = await api.get<T[] | null>(path)
  return Array.isArray(reply) ? reply : []
}

export const fetchWallet = () => api.get<GiftWallet>('/api/gifts/wallet')
export async function fetchCatalog(): Promise<GiftCatalogItem[]> {
  // The list may come bare or under items. Null, or an object without items, gives an empty list.
  const reply = await api.get<GiftCatalogItem[] | { items?: GiftCatalogItem[] } | null>('/api/gifts/catalog')
  return (Array.isArray(reply) ? reply : reply?.items) ?? []
}
/** People whom the shop offers to send gifts to. */
export const fetchRecipients = () => listOf<GiftRecipient>('/api/gifts/send-matches')
export const sendGift = (gift: GiftSendRequest) => api.post<GiftSendResult>('/api/gifts/send', gift)

/** Gifts that were bought for later. */
export const fetchInventory = () => listOf<InventoryItem>('/api/gifts/inventory')
export const buyGift = (item_id: number) => api.post('/api/gifts/buy', { item_id })
export const sendFromInventory = (gift: GiftSendRequest) =>
  api.post<GiftSendResult>('/api/gifts/send-from-inventory', gift)

export async function countUnopened(): Promise<number> {
  // No reply or no count is taken as 0.
  const reply = await api.get<{ unopened_count?: number } | null>('/api/gifts/unopened-count')
  return reply?.unopened_count ?? 0
}
/**
 * The id can be a string and becomes part of the path, so it goes through segment first.
 */
export const openGift = (id: number | string) =>
  api.post<{ opened_at?: string } | null>(`/api/gifts/${segment(id)}/open`, undefined, LATER)
export interface OpenedGift {
  gift_transaction_id: number | string
  opened_at: string
}
/**
 * Each entry of the reply pairs an id with its time of opening; callers must allow for null.
 */
export const openGifts = (gift_transaction_ids: (number | string)[]) =>
  api.post<OpenedGift[] | null>('/api/gifts/open-bulk', { gift_transaction_ids }, LATER)

export const cashOut = (points_requested: number) =>
  api.post<CashoutResult>('/api/gifts/wallet/cashout', { points_requested })
export const fetchCashouts = () => listOf<CashoutRequest>('/api/gifts/wallet/cashout/history')

export const sendRoses = (roses: RoseSendRequest) => api.post('/api/roses', roses)
