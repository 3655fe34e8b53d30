import { shallowReactive } from 'vue'
import type { GiftCatalogItem } from '#core/records/gifts.ts'
import { useToast } from '#ui/useToast.ts'
import { payForLater } from '#web/gifts/pay.ts'
import { purse } from '#web/gifts/purse.ts'
import { loadInventory, loadWalletTransactions } from '../load.ts'
import { sayRefusedOrTax } from '../refused.ts'

/** Milliseconds for which a gift is marked as bought. */
const MARKED = 1500

/** Ids of the catalog. */
export const buying = shallowReactive({
  buyingItemId: null as number | null,
  justBoughtItemId: null as number | null,
})

function markBought(id: number) {
  buying.justBoughtItemId = id
  setTimeout(() => {
    if (buying.justBoughtItemId === id) buying.justBoughtItemId = null
  }, MARKED)
}

/** Buys a gift for later, one at a time. */
export async function buyItem(item: GiftCatalogItem) {
  if (buying.buyingItemId !== null) return
  buying.buyingItemId = item.id
  const payment = await payForLater(item)
  if (payment.outcome === 'paid') {
    useToast().showOnce(`${item.emoji} ${item.name} added to your inventory!`, 'success')
    markBought(item.id)
    await Promise.all([purse.last, loadInventory(), loadWalletTransactions()])
    window.ProfileCache?.clearCache()
  } else sayRefusedOrTax(payment.error, 'Purchase failed')
  buying.buyingItemId = null
}
