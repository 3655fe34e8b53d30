import { fetchCashouts, fetchInventory, fetchRecipients, fetchTransactions } from '#core/gifts/api.ts'
import { purseOfGifts } from '#core/gifts/kept.ts'
import { paymentBooks } from '#core/gifts/own-books.ts'
import { reading } from '#core/page/reading.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import type { InventoryItem } from '#core/records/gifts.ts'
import { giftKeys } from '#core/storage/gifts.ts'
import { catalog } from '#web/gifts/catalog.ts'
import { purse } from '#web/gifts/purse.ts'

// The shop's gifts, and what the person has.

export { catalog }
/** People to whom a gift can be sent. */
export const matches = reading(fetchRecipients)
export const transactions = reading(fetchTransactions)
export const cashouts = reading(fetchCashouts)
export const taxStatus = reading(async () => (await window.TaxComplianceUtils?.getTaxStatus()) ?? null)

function known<Found>(found: Found | null): Found {
  if (!found) throw new Error('The purse could not be read')
  return found
}
/** The page hears of every reading, whichever script has asked for it: `useWallet`. */
export const wallet = reading(async () => known(await purse.read()))
/** The gifts that the person keeps, to be given from. */
export const keptGifts = purseOfGifts(
  fetchInventory,
  items => inventory.become(items),
  paymentBooks(giftKeys.openGifts),
)
atSessionEnd(() => keptGifts.end())
export const inventory = reading<InventoryItem[]>(async () => known(await keptGifts.read()).items)

/** All that the shop shows. */
export const shop = [wallet, catalog, inventory, transactions, taxStatus]
/** Something was paid. The purses know by themselves. */
export function expirePaid() {
  for (const one of [transactions, cashouts, taxStatus]) one.expire()
  window.ProfileCache?.clearCache()
}
