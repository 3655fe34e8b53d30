import { purseOfGifts } from '#core/gifts/kept.ts'
import { paymentBooks } from '#core/page/payment-books.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import { giftKeys } from '#core/storage/gifts.ts'
import { within } from '#core/time/within.ts'
import { fetchCatalog, fetchInventory, fetchTransactions } from '#web/gifts/api.ts'
import { purse } from '#web/gifts/purse.ts'
import { state } from './state.ts'

// What can't be read stays as it was. Where nothing was, the page says so in its place.

/** Milliseconds. The page doesn't wait longer for a part that nobody misses. */
const PATIENCE = 10_000

const failed = (what: string) => (error?: unknown) => console.warn(`[gifts] ${what} failed:`, error)

/** The page hears of every reading, this one too: `useWallet`. */
export async function loadWallet() {
  if (!(await purse.read())) failed('loadWallet')()
}

export async function loadCatalog() {
  const found = await fetchCatalog().catch(failed('loadCatalog'))
  if (Array.isArray(found)) state.catalog = found
}

/** The gifts that the person keeps, to be given from. */
export const keptGifts = purseOfGifts(
  fetchInventory,
  inventory => {
    state.inventory = inventory
  },
  paymentBooks(giftKeys.openGifts),
)
atSessionEnd(() => keptGifts.end())
export async function loadInventory() {
  if (!(await keptGifts.read())) failed('loadInventory')()
}

let lastReading: unknown
export async function loadWalletTransactions() {
  state.walletTxLoading = true
  const reading = fetchTransactions()
  lastReading = reading
  const found = await reading.catch(failed('loadWalletTransactions'))
  // A newer one is on its way.
  if (reading !== lastReading) return
  state.walletTransactions = found ?? state.walletTransactions
  state.walletTxLoading = false
}

export async function loadTaxStatus() {
  const tax = window.TaxComplianceUtils
  if (!tax) return
  const found = await within(PATIENCE, tax.getTaxStatus()).catch(failed('loadTaxStatus'))
  state.taxStatus = found ?? null
}
