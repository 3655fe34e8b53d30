import { computed, shallowRef } from 'vue'
import { giftBill } from '#core/discovery/bulk-gifts.ts'
import { purse } from '../contact/purse.ts'

/** Gifts that everybody gets, once each. `people` says how many those are. */
export function chooseGifts(people: () => number) {
  /** Ids of the catalog, in the order chosen. */
  const ids = shallowRef<readonly number[]>([])
  const bill = computed(() => giftBill(purse.giftCatalog, ids.value, people(), purse.walletBalanceCents))

  function toggle(id: number) {
    ids.value = ids.value.includes(id) ? ids.value.filter(other => other !== id) : [...ids.value, id]
  }
  function clear() {
    ids.value = []
  }
  /** As they go along with a request. */
  const along = () => (ids.value.length ? { virtual_item_ids: [...ids.value] } : {})
  return { ids, bill, toggle, clear, along }
}
export type ChosenGifts = ReturnType<typeof chooseGifts>
