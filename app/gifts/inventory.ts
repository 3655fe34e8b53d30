import { readonly } from 'vue'
import { heldGifts } from '#core/gifts/money.ts'
import { Purse } from '#core/gifts/purse.ts'
import type { InventoryItem } from '#core/records/gifts.ts'
import { shallowPersonal } from '../session/personal.ts'
import { fetchInventory } from './api.ts'

/** Gifts that the person has bought for later, as the backend said last. */
const inventory = shallowPersonal<InventoryItem[]>(() => [])

/** Whoever gives a gift that they keep pays with the gift itself: in this purse, every copy is a coin. */
export const keptGifts = shallowPersonal(() => {
  const fetch = async () => {
    const items = await fetchInventory()
    return { items, balance_cents: heldGifts(items), points_balance: 0 }
  }
  const mine = new Purse(fetch, ({ items }) => {
    if (mine === keptGifts.value) inventory.value = items
  })
  return mine
})

/** For a screen that opens: what can't be read is left out. */
async function loadInventory() {
  const reading = keptGifts.value.read()
  if (!(await reading) && reading === keptGifts.value.last) inventory.value = []
}

/** One inventory for all screens. It is read again after every gift out of it. */
export const useInventory = () => ({ inventory: readonly(inventory), loadInventory })
