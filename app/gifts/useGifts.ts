import { computed } from 'vue'
import * as own from './own-gifts.ts'
import { asList } from './store/as-list.ts'
import { useBuying } from './store/useBuying.ts'
import { useCashout } from './store/useCashout.ts'
import { useOpening } from './store/useOpening.ts'
import { useSending } from './store/useSending.ts'
import { useWallet } from './wallet.ts'

/**
 * The shop's gifts, what the person has, and all that can be done with it. Every caller has choices of its own;
 * the lists are the same for all.
 */
export function useGifts() {
  const catalog = asList(own.catalog)
  const transactions = asList(own.transactions)

  return {
    catalog: catalog.list,
    catalogLoading: catalog.loading,
    catalogFailed: catalog.failed,
    loadCatalog: catalog.load,
    ...useWallet(),
    ...useSending(),
    ...useBuying(),
    ...useCashout(),
    ...useOpening(),
    taxStatus: computed(() => own.taxStatus.value.value ?? null),
    loadTaxStatus: own.taxStatus.read,
    walletTransactions: transactions.list,
    walletTxLoading: transactions.loading,
    walletTxFailed: transactions.failed,
    loadWalletTransactions: transactions.load,
  }
}
