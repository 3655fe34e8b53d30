import type { Ref } from 'vue'
import * as api from '#core/gifts/api.ts'
import { cashout, giftForLater, keptGift, oneGift, someRoses } from '#core/gifts/purchases.ts'
import { EARLIER, LATE, type Payment, type Purchase, type Purse } from '#core/gifts/purse.ts'
import type { GiftCatalogItem, GiftSendRequest } from '#core/records/gifts.ts'
import type { RoseSendRequest } from '#core/records/roses.ts'
import { useToast } from '#ui/useToast.ts'
import { atShownPrice } from './catalog.ts'
import { keptGifts } from './inventory.ts'
import { expirePaid } from './own-gifts.ts'
import { purse } from './wallet.ts'

/** Whoever paid may have signed out meanwhile: the next person hears nothing of it. */
type Answer<Reply> = Payment<Reply> | { outcome: 'left' }

export async function pay<Reply>(
  purchase: Purchase<Reply>,
  from: Readonly<Ref<Pick<Purse, 'pay'>>> = purse,
): Promise<Answer<Reply>> {
  const mine = from.value
  const payment = await mine.pay({
    ...purchase,
    send: atShownPrice(purchase),
    onDelay() {
      if (mine !== from.value) return
      useToast().show(LATE, 'info')
      purchase.onDelay?.()
    },
    // After the good news.
    onEarlier: () => setTimeout(() => mine === from.value && useToast().show(EARLIER, 'info')),
  })
  if (mine !== from.value) return { outcome: 'left' }
  if (payment.outcome === 'paid') expirePaid()
  return payment
}

/** Pays for a gift and sends it. The price is in cents, where it is known. */
export const payGift = (gift: GiftSendRequest, price?: number) => pay(oneGift(gift, price, api.sendGift))

/** Sends a gift that the person has bought before. */
export const giveKept = (gift: GiftSendRequest) => pay(keptGift(gift, api.sendFromInventory), keptGifts)

/** Buys a gift for later. */
export const payForLater = (item: GiftCatalogItem) => pay(giftForLater(item, api.buyGift))

/** Turns points into money. */
export const cashOut = (points: number) => pay(cashout(points, api.cashOut))

/** `onDelay` is called when the answer is late and the wallet is being asked instead. */
export const payRoses = (roses: RoseSendRequest, onDelay?: () => void) =>
  pay({ ...someRoses(roses, api.sendRoses), onDelay })
