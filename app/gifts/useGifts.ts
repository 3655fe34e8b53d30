import { shallowRef } from 'vue'
import type { TaxStatus } from '#core/records/tax.ts'
import { fetchTaxStatus } from '../tax/api.ts'
import { fetchCatalog, fetchTransactions } from './api.ts'
import { useBuying } from './store/useBuying.ts'
import { useCashout } from './store/useCashout.ts'
import { useList } from './store/useList.ts'
import { useOpening } from './store/useOpening.ts'
import { useSending } from './store/useSending.ts'
import { useWallet } from './wallet.ts'

/**
 * The shop's gifts, what the person has, and all that can be done with it. Every caller has lists and choices of its
 * own; wallet and inventory are the same for all.
 */
export function useGifts() {
  const catalog = useList(fetchCatalog, true)
  const transactions = useList(fetchTransactions)
  const taxStatus = shallowRef<TaxStatus | null>(null)
  async function loadTaxStatus() {
    taxStatus.value = await fetchTaxStatus().catch(() => null)
  }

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
    taxStatus,
    loadTaxStatus,
    walletTransactions: transactions.list,
    walletTxLoading: transactions.loading,
    walletTxFailed: transactions.failed,
    loadWalletTransactions: transactions.load,
  }
}
