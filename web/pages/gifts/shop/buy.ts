import { shallowReactive } from 'vue'
import { STILL_BUYING } from '#core/gifts/purchases.ts'
import type { GiftCatalogItem } from '#core/records/gifts.ts'
import { useToast } from '#ui/useToast.ts'
import { payForLater } from '#web/gifts/pay.ts'
import { purse } from '#web/gifts/purse.ts'
import { askFirst } from '#web/modal/ask-first.ts'
import { expirePaid, inventory } from '../own-gifts.ts'
import { sayRefusedOrTax } from '../refused.ts'
import { priceOf } from '../wallet/wallet.ts'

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
  const isMeant = await askFirst('It waits in your inventory until you send it.', `Buy ${item.name}?`, {
    confirmText: `Buy ${item.name} · ${priceOf(item)}`,
  })
  if (!isMeant) return
  if (buying.buyingItemId !== null) return useToast().show(STILL_BUYING, 'info')
  buying.buyingItemId = item.id
  const payment = await payForLater(item)
  if (payment.outcome === 'paid') {
    useToast().showOnce(`${item.emoji} ${item.name} added to your inventory!`, 'success')
    markBought(item.id)
    expirePaid()
    // The next purchase begins with what is left after this one.
    await Promise.all([purse.last, inventory.read()])
  } else sayRefusedOrTax(payment.error, 'Purchase failed')
  buying.buyingItemId = null
}
