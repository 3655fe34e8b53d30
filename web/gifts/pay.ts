import { LATE } from '#core/gifts/purse.ts'
import type { GiftSendRequest } from '#core/records/gifts.ts'
import { sendGift } from './api.ts'
import { purse } from './purse.ts'

/** Pays for a gift and sends it. The price is in cents. */
export const payGift = (gift: GiftSendRequest, price: number) =>
  purse.pay({
    name: `gift ${gift.item_id} for ${gift.receiver_profile_secure_id}`,
    cents: price,
    send: client_id => sendGift({ ...gift, client_id }),
    onDelay: () => window.ToastUtils?.showToast(LATE, 'info'),
  })
