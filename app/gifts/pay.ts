import type { Ref } from 'vue'
import { LATE, type Payment, type Purchase, type Purse } from '#core/gifts/purse.ts'
import { rosePrice } from '#core/gifts/rose-price.ts'
import type { CashoutResult, GiftCatalogItem, GiftSendRequest, GiftSendResult } from '#core/records/gifts.ts'
import type { RoseSendRequest } from '#core/records/roses.ts'
import { useToast } from '#ui/useToast.ts'
import * as api from './api.ts'
import { keptGifts } from './inventory.ts'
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
    onDelay() {
      if (mine !== from.value) return
      useToast().show(LATE, 'info')
      purchase.onDelay?.()
    },
  })
  return mine === from.value ? payment : { outcome: 'left' }
}

/** Pays for a gift and sends it. The price is in cents. */
export const payGift = (gift: GiftSendRequest, price: number) =>
  pay<GiftSendResult>({
    name: `gift ${gift.item_id} for ${gift.receiver_profile_secure_id}`,
    cents: price,
    clientId: gift.client_id,
    send: client_id => api.sendGift({ ...gift, client_id }),
  })

/** Sends a gift that the person has bought before. */
export const giveKept = (gift: GiftSendRequest) =>
  pay<GiftSendResult>(
    {
      name: `gift ${gift.item_id} for ${gift.receiver_profile_secure_id}`,
      cents: 1,
      clientId: gift.client_id,
      send: client_id => api.sendFromInventory({ ...gift, client_id }),
    },
    keptGifts,
  )

/** Buys a gift for later. */
export const payForLater = ({ id, price_cents }: GiftCatalogItem) =>
  pay({ name: `gift ${id} for later`, cents: price_cents, send: () => api.buyGift(id) })

/** Turns points into money. */
export const cashOut = (points: number) =>
  pay<CashoutResult>({ name: `${points} points`, points, send: () => api.cashOut(points) })

/** `onDelay` is called when the answer is late and the wallet is being asked instead. */
export const payRoses = (roses: RoseSendRequest, onDelay?: () => void) =>
  pay({
    name: `${roses.quantity} roses and ${roses.tip_coins} for ${roses.recipient_profile_secure_id}`,
    // A coin is a cent of the wallet.
    cents: rosePrice(roses.quantity, roses.tip_coins),
    send: () => api.sendRoses(roses),
    onDelay,
  })
