import { service } from '../page/service.ts'
import type { GiftHistory, WalletTransaction } from '../records/gifts.ts'

/** What is no list is an empty one. */
const asList = <T>(found: T[] | null | undefined): T[] => (Array.isArray(found) ? found : [])

export async function fetchHistory(): Promise<GiftHistory> {
  const { received, sent } = Object(await service.get('/api/gifts/history')) as Partial<GiftHistory>
  return { received: asList(received), sent: asList(sent) }
}
export const fetchTransactions = async () =>
  asList(await service.get<WalletTransaction[] | null>('/api/gifts/wallet/transactions'))
