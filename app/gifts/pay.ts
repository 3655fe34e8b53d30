import { LATE, type Payment, type Purchase } from '#core/gifts/purse.ts'
import { rosePrice } from '#core/gifts/rose-price.ts'
import type { GiftSendRequest, GiftSendResult } from '#core/records/gifts.ts'
import type { RoseSendRequest } from '#core/records/roses.ts'
import { useToast } from '#ui/useToast.ts'
import { sendGift, sendRoses } from './api.ts'
import { purse } from './wallet.ts'

/** Whoever paid may have signed out meanwhile: the next person hears nothing of it. */
type Answer<Reply> = Payment<Reply> | { outcome: 'left' }

async function pay<Reply>(purchase: Purchase<Reply>): Promise<Answer<Reply>> {
  const mine = purse.value
  const payment = await mine.pay({
    ...purchase,
    onDelay() {
      if (mine !== purse.value) return
      useToast().show(LATE, 'info')
      purchase.onDelay?.()
    },
  })
  return mine === purse.value ? payment : { outcome: 'left' }
}

/** Pays for a gift and sends it. The price is in cents. */
export const payGift = (gift: GiftSendRequest, price: number) =>
  pay<GiftSendResult>({
    name: `gift ${gift.item_id} for ${gift.receiver_profile_secure_id}`,
    cents: price,
    clientId: gift.client_id,
    send: client_id => sendGift({ ...gift, client_id }),
  })

/** `onDelay` is called when the answer is late and the wallet is being asked instead. */
export const payRoses = (roses: RoseSendRequest, onDelay?: () => void) =>
  pay({
    name: `${roses.quantity} roses and ${roses.tip_coins} for ${roses.recipient_profile_secure_id}`,
    // A coin is a cent of the wallet.
    cents: rosePrice(roses.quantity, roses.tip_coins),
    send: () => sendRoses(roses),
    onDelay,
  })
