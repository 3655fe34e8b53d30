import { readonly } from 'vue'
import { purseOfGifts } from '#core/gifts/kept.ts'
import { paymentBooks } from '#core/page/payment-books.ts'
import type { InventoryItem } from '#core/records/gifts.ts'
import { giftKeys } from '#core/storage/gifts.ts'
import { shallowPersonal } from '../session/personal.ts'
import { fetchInventory } from './api.ts'

/** Gifts that the person has bought for later, as the backend said last. */
const inventory = shallowPersonal<InventoryItem[]>(() => [])

let current: ReturnType<typeof purseOfGifts> | undefined
export const keptGifts = shallowPersonal(() => {
  current?.end()
  current = purseOfGifts(
    fetchInventory,
    items => {
      inventory.value = items
    },
    paymentBooks(giftKeys.openGifts),
  )
  return current
})

/** For a screen that opens: what can't be read is left out. */
async function loadInventory() {
  const reading = keptGifts.value.read()
  if (!(await reading) && reading === keptGifts.value.last) inventory.value = []
}

/** One inventory for all screens. It is read again after every gift out of it. */
export const useInventory = () => ({ inventory: readonly(inventory), loadInventory })
