import type { GiftHistory, WalletTransaction } from '#core/records/gifts.ts'

export const fetchHistory = () => window.ApiUtils!.get<Partial<GiftHistory> | null>('/api/gifts/history')
export const fetchTransactions = () =>
  window.ApiUtils!.get<WalletTransaction[]>('/api/gifts/wallet/transactions')
