import * as api from '#core/gifts/api.ts'
import { cashout, giftForLater, keptGift, oneGift, someRoses } from '#core/gifts/purchases.ts'
import { EARLIER, LATE, type Purchase, type Purse } from '#core/gifts/purse.ts'
import type { GiftCatalogItem, GiftSendRequest } from '#core/records/gifts.ts'
import type { RoseSendRequest } from '#core/records/roses.ts'
import { direct } from '../http/direct.ts'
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
export const payGift = (gift: GiftSendRequest, price: number) =>
  pay(oneGift(gift, price, gift => api.sendGift(gift, direct)))

/** Sends a gift that the person has bought before, out of the purse of such gifts. */
export const giveKept = (gift: GiftSendRequest, kept: Pick<Purse, 'pay'>) =>
  pay(
    keptGift(gift, gift => api.sendFromInventory(gift, direct)),
    kept,
  )

/** Buys a gift for later. */
export const payForLater = (item: GiftCatalogItem) => pay(giftForLater(item, id => api.buyGift(id, direct)))

export const payRoses = (roses: RoseSendRequest) =>
  pay(someRoses(roses, roses => api.sendRoses(roses, direct)))

/** Turns points into money. */
export const cashOut = (points: number) => pay(cashout(points, points => api.cashOut(points, direct)))
