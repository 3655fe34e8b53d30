import { shallowReactive } from 'vue'
import type { GiftCatalogItem, GiftWallet, InventoryItem, WalletTransaction } from '#core/records/gifts.ts'
import type { TaxStatus } from '#core/records/tax.ts'

const initial = () => ({
  /** Until everything that the page shows has been asked for. */
  loading: true,
  // Null: not read yet, or not to be read.
  wallet: null as GiftWallet | null,
  catalog: null as GiftCatalogItem[] | null,
  walletTransactions: null as WalletTransaction[] | null,
  /** Bought and not yet given. */
  inventory: [] as InventoryItem[],
  walletTxLoading: false,
  /** Shown in full. */
  selectedTxDetail: null as WalletTransaction | null,
  taxStatus: null as TaxStatus | null,
})

/** What several features of the shop share. */
export const state = shallowReactive(initial())

/** For tests. */
export const resetState = () => Object.assign(state, initial())
