import { computed } from 'vue'
import { fetchInventory } from '#core/gifts/api.ts'
import { purseOfGifts } from '#core/gifts/kept.ts'
import { paymentBooks } from '#core/gifts/own-books.ts'
import { type Reading, reading } from '#core/page/reading.ts'
import type { InventoryItem } from '#core/records/gifts.ts'
import { giftKeys } from '#core/storage/gifts.ts'
import { shallowPersonal } from '../session/personal.ts'

/** Gifts that the person has bought for later. Their purse reads them, and reads them again after every gift out of it. */
export const ownInventory: Reading<InventoryItem[]> = reading(async () => {
  const found = await keptGifts.value.read()
  if (!found) throw new Error('The inventory could not be read')
  return found.items
})

let current: ReturnType<typeof purseOfGifts> | undefined
export const keptGifts = shallowPersonal(() => {
  current?.end()
  current = purseOfGifts(
    fetchInventory,
    items => ownInventory.become(items),
    paymentBooks(giftKeys.openGifts),
  )
  return current
})

/** One inventory for all screens. */
export const useInventory = () => ({
  inventory: computed(() => ownInventory.value.value ?? []),
  loadInventory: ownInventory.read,
})
