/*
 * Gathers the backend calls of the gift shop: catalog, wallet, sending, inventory and cashing out.
 * Most reads go through one helper with a time limit, and lists are checked for being lists before
 * they are handed on. The wallet takes another path, which can lead to the sign-in. Whatever
 * sends, buys or cashes out goes through postNow.
 */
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
import type { RoseSendRequest } from '#core/records/roses.ts'
import { ApiError, jsonOf } from '../http/api-error.ts'
import { directRequest, PATIENCE } from '../http/direct.ts'
import { postNow } from '../http/post-now.ts'
import { ask as askOrSignIn } from '../settings/ask.ts'

/**
 * The time limit starts anew with each call, as the signal is made here and not shared.
 */
const ask = async <T>(path: string) =>
  jsonOf<T>(await directRequest(path, { signal: AbortSignal.timeout(PATIENCE) }), '')
async function listOf<T>(path: string): Promise<T[]> {
  const reply = await ask<T[]>(path)
  // The type parameter is only a promise to the compiler; without this check an object in place of
  // a list would fail later, in whatever code loops over it.
  if (!Array.isArray(reply)) throw new ApiError(`${path} gave no list`)
  return reply
}

export async function fetchCatalog(): Promise<GiftCatalogItem[]> {
  // Accepts a bare list or an object with items. Null, or an object without items, counts as an
  // empty catalog and not as an error, unlike in listOf.
  const reply = await ask<GiftCatalogItem[] | { items?: GiftCatalogItem[] } | null>('/api/gifts/catalog')
  return (Array.isArray(reply) ? reply : reply?.items) ?? []
}
/** The first question of every payment: whoever's session has ended is led to the sign-in. */
export const fetchWallet = async (): Promise<GiftWallet> =>
  (await askOrSignIn('GET', '/api/gifts/wallet')).json()
export const fetchTransactions = () => listOf<WalletTransaction>('/api/gifts/wallet/transactions')
/** People whom the shop offers to send gifts to. */
export const fetchRecipients = () => listOf<GiftRecipient>('/api/gifts/send-matches')
export const sendRoses = (roses: RoseSendRequest) => postNow<unknown>('/api/roses', roses)
export const sendGift = (gift: GiftSendRequest) => postNow<GiftSendResult>('/api/gifts/send', gift)

/** Gifts that were bought for later. */
export const fetchInventory = () => listOf<InventoryItem>('/api/gifts/inventory')
export const buyGift = (item_id: number) => postNow<unknown>('/api/gifts/buy', { item_id })
export const sendFromInventory = (gift: GiftSendRequest) =>
  postNow<GiftSendResult>('/api/gifts/send-from-inventory', gift)

/**
 * The amount is in points, not in money.
 */
export const cashOut = (points_requested: number) =>
  postNow<CashoutResult>('/api/gifts/wallet/cashout', { points_requested })
export const fetchCashouts = () => listOf<CashoutRequest>('/api/gifts/wallet/cashout/history')
