import { computed, shallowRef } from 'vue'
import { giftBill } from '#core/discovery/bulk-gifts.ts'
import { shortText } from '#core/errors/short-text.ts'
import { unclearOr } from '#core/errors/unclear.ts'
import { giftsForMany } from '#core/gifts/purchases.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { pay } from '#web/gifts/pay.ts'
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
  /**
   * Sends what the gifts go along with. With gifts it is a payment. Nothing comes back when only the wallet tells that
   * it worked.
   */
  async function send<Reply>(
    what: string,
    to: readonly string[],
    request: (gifts: { virtual_item_ids?: number[] }) => Promise<Reply>,
  ): Promise<Reply | undefined> {
    const virtual_item_ids = [...ids.value]
    if (!virtual_item_ids.length) return request({})
    const payment = await pay(giftsForMany(what, to, virtual_item_ids, bill.value.perPerson, request))
    if (payment.outcome !== 'paid') throw payment.error
    return payment.reply
  }
  return { ids, bill, toggle, clear, send }
}

/** Why nothing went out: in the service's words, else whether it has `refused` or couldn't be reached. */
export function whyNot(error: unknown, refused: string, unreached: string): string {
  const { status, detail } = Object(error) as Partial<ApiErrorShape>
  return unclearOr(error, shortText(detail, status ? refused : unreached))
}
export type ChosenGifts = ReturnType<typeof chooseGifts>
