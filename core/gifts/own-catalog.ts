import { watch } from 'vue'
import { UNSEEN } from '../page/deaf-at-first.ts'
import { reading } from '../page/reading.ts'
import { sameSession } from '../page/same-session.ts'
import type { GiftCatalogItem } from '../records/gifts.ts'
import { dollars } from './money.ts'
import type { Purchase } from './purse.ts'

/** As a refusal of the service, by request or by the live connection. */
const refused = (words: string) => ({ detail: words, message: words })
const UNREAD = "The price can't be read right now, so nothing was sent or paid. Please try again."

/** What the shop offers, and for how much: the same for every screen. */
export function shopCatalog(fetchCatalog: () => Promise<GiftCatalogItem[]>) {
  const catalog = reading(fetchCatalog)

  /** By gifts: when the price that was to be seen became another one. */
  const changedAt = new Map<number, number>()
  watch(
    catalog.value,
    (items = [], before = []) => {
      const prices = new Map(before.map(({ id, price_cents }) => [id, price_cents]))
      for (const { id, price_cents } of items)
        if ((prices.get(id) ?? price_cents) !== price_cents) changedAt.set(id, performance.now())
    },
    { flush: 'sync' },
  )
  const hasJustChanged = (id: number) => performance.now() - (changedAt.get(id) ?? -UNSEEN) < UNSEEN

  /** What the shop has no more, the service refuses by itself. */
  async function check({ ids, cents }: NonNullable<Purchase<unknown>['shown']>, isRead: boolean) {
    const isSame = sameSession()
    // Whoever has signed in meanwhile would pay for it.
    if (!(await catalog.read()) || !isSame()) throw refused(UNREAD)
    const gifts = (catalog.value.value ?? []).filter(({ id }) => ids.includes(id))
    const price = gifts.reduce((sum, { price_cents }) => sum + price_cents, 0)
    if (gifts.length < ids.length || (isRead && price === cents)) return
    const cost = gifts.length > 1 ? 'These gifts cost' : `${gifts[0]?.name} costs`
    throw refused(`${cost} ${dollars(price)} now, so nothing was sent or paid.`)
  }

  return {
    catalog,
    /** Nobody pays another price than they have read on the button: the shop may have changed it since. */
    atShownPrice<Reply>({ shown, send }: Purchase<Reply>): Purchase<Reply>['send'] {
      // At the press. The second tap of a double one was meant for the price before.
      const isRead = !shown?.ids.some(hasJustChanged)
      return async clientId => {
        if (shown) await check(shown, isRead)
        return send(clientId)
      }
    },
  }
}
