/*
 * Sends the gift shop's requests and evens out their replies. Lists, the catalog, the history and
 * the unopened count turn a missing reply into an empty value, while the wallet is handed on as it
 * came. Calls that spend coins, points or kept gifts take a `Way`, so a caller can replace the
 * `post` they go through; opening gifts uses `service` itself, with options that default to
 * `LATER`.
 */
import type { RequestOptions } from '../globals/session.ts'
import { LATER, service, type Way } from '../page/service.ts'
import type {
  CashoutRequest,
  CashoutResult,
  GiftCatalogItem,
  GiftHistory,
  GiftRecipient,
  GiftSendRequest,
  GiftSendResult,
  GiftWallet,
  InventoryItem,
  WalletTransaction,
} from '../records/gifts.ts'
import type { RoseSendRequest } from '../records/roses.ts'
import { segment } from '../text/segment.ts'

/** A reply of another shape is a failure, and no empty list. */
async function listOf<T>(path: string): Promise<T[]> {
  const reply = await service.get<T[] | null>(path)
  // Only a reply that is there can fail: null gives an empty list below, `{ items: [] }` throws.
  if (reply && !Array.isArray(reply)) throw new Error(`${path} gave no list`)
  return reply ?? []
}

export async function fetchCatalog(): Promise<GiftCatalogItem[]> {
  const reply = await service.get<GiftCatalogItem[] | { items?: GiftCatalogItem[] } | null>(
    '/api/gifts/catalog',
  )
  // More lenient than `listOf`: the catalog may come bare or under `items`, and an object without
  // `items` counts as an empty shop.
  return (Array.isArray(reply) ? reply : reply?.items) ?? []
}
/** People whom the shop offers to send gifts to. */
export const fetchRecipients = () => listOf<GiftRecipient>('/api/gifts/send-matches')
/**
 * `post` is taken out of its object, so whatever is passed as a `Way` needs one that works without
 * `this`.
 */
export const sendGift = (gift: GiftSendRequest, { post }: Way = service) =>
  post<GiftSendResult>('/api/gifts/send', gift)
export const sendRoses = (roses: RoseSendRequest, { post }: Way = service) => post('/api/roses', roses)

/** Gifts that were bought for later. */
export const fetchInventory = () => listOf<InventoryItem>('/api/gifts/inventory')
export const buyGift = (item_id: number, { post }: Way = service) => post('/api/gifts/buy', { item_id })
export const sendFromInventory = (gift: GiftSendRequest, { post }: Way = service) =>
  post<GiftSendResult>('/api/gifts/send-from-inventory', gift)

export async function fetchHistory(): Promise<GiftHistory> {
  // `Object(null)` is an empty object, so a missing reply doesn't break the destructuring.
  const { received, sent } = Object(await service.get('/api/gifts/history')) as Partial<GiftHistory>
  return { received: Array.isArray(received) ? received : [], sent: Array.isArray(sent) ? sent : [] }
}
export async function countUnopened(): Promise<number> {
  const reply = await service.get<{ unopened_count?: number } | null>('/api/gifts/unopened-count')
  return reply?.unopened_count ?? 0
}
export type GiftId = number | string
export interface OpenedGift {
  gift_transaction_id: GiftId
  opened_at: string
}
export const openGift = (id: GiftId, options: RequestOptions = LATER) =>
  service.post<Partial<OpenedGift> | null>(`/api/gifts/${segment(id)}/open`, undefined, options)
export const openGifts = (gift_transaction_ids: GiftId[], options: RequestOptions = LATER) =>
  service.post<OpenedGift[] | null>('/api/gifts/open-bulk', { gift_transaction_ids }, options)

const WALLET = '/api/gifts/wallet'
export const fetchWallet = () => service.get<GiftWallet>(WALLET)
export const fetchTransactions = () => listOf<WalletTransaction>(`${WALLET}/transactions`)
/**
 * Neither the minimum nor the balance is checked here: `cashoutRefusal` in money.ts does that.
 */
export const cashOut = (points_requested: number, { post }: Way = service) =>
  post<CashoutResult>(`${WALLET}/cashout`, { points_requested })
export const fetchCashouts = () => listOf<CashoutRequest>(`${WALLET}/cashout/history`)
