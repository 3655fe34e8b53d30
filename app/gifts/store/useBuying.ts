/*
 * Buys gifts for the inventory, one at a time, and marks the latest for a moment. `buyingItem` is
 * the lock: it is held from the press until the wallet and the inventory have been read again
 * after a payment. The mark has a timer of its own and doesn't hold up the next purchase.
 */
import { onScopeDispose, ref, shallowRef } from 'vue'
import { friendlyError } from '#core/errors/friendly-error.ts'
import { STILL_BUYING } from '#core/gifts/purchases.ts'
import type { GiftCatalogItem } from '#core/records/gifts.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { useInventory } from '../inventory.ts'
import { payForLater } from '../pay.ts'
import { purse } from '../wallet.ts'

/** Milliseconds for which a gift is marked as bought. */
const MARKED = 1500

/** Gifts bought for later. */
export function useBuying() {
  const { inventory, loadInventory } = useInventory()
  const buyingItem = shallowRef<GiftCatalogItem | null>(null)
  const justBoughtItemId = ref<number | null>(null)
  let timer: ReturnType<typeof setTimeout> | undefined
  // With `true` Vue gives no warning where there is no scope to end.
  onScopeDispose(() => clearTimeout(timer), true)

  async function buyItem(item: GiftCatalogItem) {
    if (buyingItem.value) return useToast().show(STILL_BUYING, 'info')
    buyingItem.value = item
    const payment = await payForLater(item)
    if (payment.outcome === 'paid') {
      void useHaptics().impact('medium')
      useToast().show(`${item.emoji} ${item.name} added to inventory!`, 'success')
      // A second gift bought within 1500 ms would otherwise lose its mark early, to the timer of
      // the first.
      clearTimeout(timer)
      justBoughtItemId.value = item.id
      timer = setTimeout(() => {
        justBoughtItemId.value = null
      }, MARKED)
      // The next purchase begins with what is left after this one.
      await Promise.all([purse.value.last, loadInventory()])
    } else if ('error' in payment) useToast().show(friendlyError(payment.error, 'Purchase failed'), 'error')
    // Refused purchases come here too, as do those of somebody who has left, so neither blocks the
    // next one.
    buyingItem.value = null
  }

  return { inventory, loadInventory, buyingItem, justBoughtItemId, buyItem }
}
