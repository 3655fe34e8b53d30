import type {
  CashoutRequest,
  CashoutResult,
  GiftCatalogItem,
  GiftRecipient,
  GiftSendRequest,
  GiftSendResult,
  GiftWallet,
  InventoryItem,
  WalletTransaction,
} from '#core/records/gifts.ts'
import { ApiError, jsonOf } from '../http/api-error.ts'
import { directPost, directRequest } from '../http/direct.ts'

const ask = async <T>(path: string) => jsonOf<T>(await directRequest(path), '')
async function listOf<T>(path: string): Promise<T[]> {
  const reply = await ask<T[]>(path)
  if (!Array.isArray(reply)) throw new ApiError(`${path} gave no list`)
  return reply
}
async function pay<T>(path: string, body: object): Promise<T> {
  // Nothing has been sent then, and nobody has to ask whether it arrived.
  if (!navigator.onLine) throw new ApiError('', { isOffline: true })
  return jsonOf(await directPost(path, body), '')
}

export const fetchCatalog = () => ask<GiftCatalogItem[]>('/api/gifts/catalog')
export const fetchWallet = () => ask<GiftWallet>('/api/gifts/wallet')
export const fetchTransactions = () => listOf<WalletTransaction>('/api/gifts/wallet/transactions')
/** People whom the shop offers to send gifts to. */
export const fetchRecipients = () => listOf<GiftRecipient>('/api/gifts/send-matches')
export const sendGift = (gift: GiftSendRequest) => pay<GiftSendResult>('/api/gifts/send', gift)

/** Gifts that were bought for later. */
export const fetchInventory = () => listOf<InventoryItem>('/api/gifts/inventory')
export const buyGift = (item_id: number) => pay<unknown>('/api/gifts/buy', { item_id })
export const sendFromInventory = (gift: GiftSendRequest) =>
  pay<GiftSendResult>('/api/gifts/send-from-inventory', gift)

export const cashOut = (points_requested: number) =>
  pay<CashoutResult>('/api/gifts/wallet/cashout', { points_requested })
export const fetchCashouts = () => listOf<CashoutRequest>('/api/gifts/wallet/cashout/history')
