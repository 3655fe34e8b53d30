/*
 * Reads the gifts and the wallet's transactions; the history's type allows for null and missing
 * lists.
 */
import { service } from '#core/page/service.ts'
import type { GiftHistory, WalletTransaction } from '#core/records/gifts.ts'

export const fetchHistory = () => service.get<Partial<GiftHistory> | null>('/api/gifts/history')
export const fetchTransactions = () => service.get<WalletTransaction[]>('/api/gifts/wallet/transactions')
