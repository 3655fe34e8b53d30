import { cashout, giftForLater, keptGift, oneGift, someRoses } from '#core/gifts/purchases.ts'
import { EARLIER, LATE, type Purchase, type Purse } from '#core/gifts/purse.ts'
import type { GiftCatalogItem, GiftSendRequest } from '#core/records/gifts.ts'
import type { RoseSendRequest } from '#core/records/roses.ts'
import * as api from './api.ts'
import { atShownPrice } from './catalog.ts'
import { purse } from './purse.ts'

/** Pays from the person's purse, and says so when that takes long. */
export const pay = <Reply>(purchase: Purchase<Reply>, from: Pick<Purse, 'pay'> = purse) =>
  from.pay({
    ...purchase,
    send: atShownPrice(purchase),
    onDelay: () => window.ToastUtils?.showToast(LATE, 'info'),
    // After the good news.
    onEarlier: () => setTimeout(() => window.ToastUtils?.showToast(EARLIER, 'info')),
  })

/** Pays for a gift and sends it. The price is in cents. */
export const payGift = (gift: GiftSendRequest, price: number) => pay(oneGift(gift, price, api.sendGift))

/** Sends a gift that the person has bought before, out of the purse of such gifts. */
export const giveKept = (gift: GiftSendRequest, kept: Pick<Purse, 'pay'>) =>
  pay(keptGift(gift, api.sendFromInventory), kept)

/** Buys a gift for later. */
export const payForLater = (item: GiftCatalogItem) => pay(giftForLater(item, api.buyGift))

export const payRoses = (roses: RoseSendRequest) => pay(someRoses(roses, api.sendRoses))

/** Turns points into money. */
export const cashOut = (points: number) => pay(cashout(points, api.cashOut))
