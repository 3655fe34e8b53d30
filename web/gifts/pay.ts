import { LATE, type Purchase, type Purse } from '#core/gifts/purse.ts'
import type { CashoutResult, GiftCatalogItem, GiftSendRequest, GiftSendResult } from '#core/records/gifts.ts'
import * as api from './api.ts'
import { purse } from './purse.ts'

/** Pays from the person's purse, and says so when that takes long. */
export const pay = <Reply>(purchase: Purchase<Reply>, from: Pick<Purse, 'pay'> = purse) =>
  from.pay({ ...purchase, onDelay: () => window.ToastUtils?.showToast(LATE, 'info') })

const nameOf = ({ item_id, receiver_profile_secure_id }: GiftSendRequest) =>
  `gift ${item_id} for ${receiver_profile_secure_id}`

/** Pays for a gift and sends it. The price is in cents. */
export const payGift = (gift: GiftSendRequest, price: number) =>
  pay<GiftSendResult>({
    name: nameOf(gift),
    cents: price,
    clientId: gift.client_id,
    send: client_id => api.sendGift({ ...gift, client_id }),
  })

/** Sends a gift that the person has bought before, out of the purse of such gifts. */
export const giveKept = (gift: GiftSendRequest, kept: Pick<Purse, 'pay'>) =>
  pay<GiftSendResult>(
    {
      name: nameOf(gift),
      cents: 1,
      clientId: gift.client_id,
      send: client_id => api.sendFromInventory({ ...gift, client_id }),
    },
    kept,
  )

/** Buys a gift for later. */
export const payForLater = ({ id, price_cents }: GiftCatalogItem) =>
  pay({ name: `gift ${id} for later`, cents: price_cents, send: () => api.buyGift(id) })

/** Turns points into money. */
export const cashOut = (points: number) =>
  pay<CashoutResult>({ name: `${points} points`, points, send: () => api.cashOut(points) })
