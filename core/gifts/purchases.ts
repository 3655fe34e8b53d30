import type { GiftCatalogItem, GiftSendRequest } from '../records/gifts.ts'
import type { RoseSendRequest } from '../records/roses.ts'
import type { Purchase } from './purse.ts'
import { rosePrice } from './rose-price.ts'

/** A gift for somebody. The price is in cents, where it is known. */
export const oneGift = <Reply>(
  gift: GiftSendRequest,
  price: number | undefined,
  send: (gift: GiftSendRequest) => Promise<Reply>,
): Purchase<Reply> => ({
  name: `gift ${gift.item_id} for ${gift.receiver_profile_secure_id}`,
  cents: price,
  shown: price === undefined ? undefined : { ids: [gift.item_id], cents: price },
  clientId: gift.client_id,
  isRepeatable: true,
  send: client_id => send({ ...gift, client_id }),
})

/** One that was bought before, out of those that the person keeps. */
export const keptGift = <Reply>(
  gift: GiftSendRequest,
  send: (gift: GiftSendRequest) => Promise<Reply>,
): Purchase<Reply> => ({ ...oneGift(gift, 1, send), shown: undefined })

export const giftForLater = <Reply>(
  { id, price_cents }: GiftCatalogItem,
  send: (id: number) => Promise<Reply>,
): Purchase<Reply> => ({
  name: `gift ${id} for later`,
  cents: price_cents,
  shown: { ids: [id], cents: price_cents },
  send: () => send(id),
})

/** For whoever wants another one meanwhile. */
export const STILL_BUYING =
  'Your last purchase is still under way, so nothing more was bought. Please try again in a moment.'

/** Points that become money. */
export const cashout = <Reply>(
  points: number,
  send: (points: number) => Promise<Reply>,
): Purchase<Reply> => ({
  name: `${points} points`,
  points,
  send: () => send(points),
})

export const someRoses = <Reply>(
  roses: RoseSendRequest,
  send: (roses: RoseSendRequest) => Promise<Reply>,
): Purchase<Reply> => ({
  name: `${roses.quantity} roses and ${roses.tip_coins} for ${roses.recipient_profile_secure_id}`,
  // A coin is a cent of the wallet.
  cents: rosePrice(roses.quantity, roses.tip_coins),
  send: () => send(roses),
})

/** What goes out to many people, with a gift for each. */
export const giftsForMany = <Reply>(
  what: string,
  people: readonly string[],
  virtual_item_ids: number[],
  perPerson: number,
  send: (gifts: { virtual_item_ids: number[] }) => Promise<Reply>,
): Purchase<Reply> => ({
  name: `${what} with ${virtual_item_ids} for ${people}`,
  // The service may leave some of them out.
  cents: people.map((_, n) => (n + 1) * perPerson),
  shown: { ids: virtual_item_ids, cents: perPerson },
  send: () => send({ virtual_item_ids }),
})
