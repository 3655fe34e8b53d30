import { shallowReactive } from 'vue'
import type { GiftCatalogItem, GiftWallet, InventoryItem, WalletTransaction } from '#core/records/gifts.ts'
import type { TaxStatus } from '#core/records/tax.ts'

const initial = () => ({
  /** Until everything that the page shows has been asked for. */
  loading: true,
  wallet: null as GiftWallet | null,
  catalog: [] as GiftCatalogItem[],
  /** Bought and not yet given. */
  inventory: [] as InventoryItem[],
  walletTransactions: [] as WalletTransaction[],
  walletTxLoading: false,
  /** Shown in full. */
  selectedTxDetail: null as WalletTransaction | null,
  taxStatus: null as TaxStatus | null,
})

/** What several features of the shop share. */
export const state = shallowReactive(initial())

/** For tests. */
export const resetState = () => Object.assign(state, initial())
