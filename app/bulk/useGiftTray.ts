import { computed, ref } from 'vue'
import { giftBill } from '#core/discovery/bulk-gifts.ts'
import { dollars } from '#core/gifts/money.ts'
import { giftsForMany } from '#core/gifts/purchases.ts'
import { catalog as shop } from '../gifts/catalog.ts'
import { pay } from '../gifts/pay.ts'
import { purse, useWallet } from '../gifts/wallet.ts'
import { useHaptics } from '../native/haptics.ts'

/** Gifts that go along to everybody. `people` says how many those are. */
export function useGiftTray(people: () => number) {
  const isKnown = ref(false)
  const catalog = computed(() => (isKnown.value ? (shop.value.value ?? []) : []))
  /** Holds its place from the beginning: what stands below must not move. */
  const isLoading = ref(true)
  /** Catalog ids in the order chosen. */
  const chosen = ref<number[]>([])
  const { wallet } = useWallet()
  const balance = computed(() => wallet.value?.balance_cents ?? 0)
  const bill = computed(() => giftBill(catalog.value, chosen.value, people(), balance.value))
  /** Ends the words of the button that pays for them. */
  const priceTag = computed(() => (bill.value.total ? ` · ${dollars(bill.value.total)}` : ''))
  const isReady = computed(() => !isLoading.value && catalog.value.length > 0)

  let isAsking = false
  /** Shows nothing unless both the gifts and the balance are known. */
  async function load() {
    if (isAsking || catalog.value.length) return
    isAsking = isLoading.value = true
    const [isRead, found] = await Promise.all([shop.read(), purse.value.read()])
    isKnown.value = isRead && !!found
    isAsking = isLoading.value = false
  }
  function toggle(id: number) {
    void useHaptics().selection()
    chosen.value = chosen.value.includes(id)
      ? chosen.value.filter(other => other !== id)
      : [...chosen.value, id]
  }
  function clear() {
    chosen.value = []
  }
  const reloadBalance = () => purse.value.read()

  /**
   * Sends what the gifts go along with. With gifts it is a payment: an answer that got lost is looked for in the wallet,
   * so that a second try doesn't pay again. Nothing comes back when only the wallet tells that it worked.
   */
  async function send<Reply>(
    what: string,
    to: string[],
    request: (gifts: { virtual_item_ids?: number[] }) => Promise<Reply>,
  ): Promise<Reply | undefined> {
    const virtual_item_ids = [...chosen.value]
    if (!virtual_item_ids.length) return request({})
    const payment = await pay(giftsForMany(what, to, virtual_item_ids, bill.value.perPerson, request))
    if ('error' in payment) throw payment.error
    return payment.outcome === 'paid' ? payment.reply : undefined
  }

  return {
    catalog,
    isLoading,
    isReady,
    chosen,
    balance,
    wallet,
    bill,
    priceTag,
    load,
    toggle,
    clear,
    reloadBalance,
    send,
  }
}
export type GiftTray = ReturnType<typeof useGiftTray>
