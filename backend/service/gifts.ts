import { pointsFor } from '#core/gifts/money.ts'
import type { GiftCatalogItem, GiftSendRequest, GiftSendResult, GiftWallet } from '#core/records/gifts.ts'
import { refuse, slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { isBlocked } from './blocks.ts'
import { dollars } from './money.ts'
import { notify } from './notices.ts'

type Row = [emoji: string, name: string, cents: number, glow: string, second: string, description: string]
const rows: Row[] = [
  ['🌸', 'Flower', 100, '#ff8cc3', '#ec1380', 'A small hello'],
  ['🌹', 'Rose', 200, '#ff5f7e', '#b3123a', 'The one that never fails'],
  ['☕️', 'Coffee', 300, '#c9a27e', '#7a4b2a', 'For the morning after a long call'],
  ['🍓', 'Strawberry', 350, '#ff7a7a', '#c81e3a', 'Sweet, and in season'],
  ['🍫', 'Chocolate', 500, '#b06b3c', '#5b3216', 'Half of it is for you'],
  ['❤️', 'Heart', 600, '#ff6fa5', '#ec1380', 'Says it without words'],
  ['⭐️', 'Star', 750, '#ffd85e', '#f59e0b', 'For somebody who shines'],
  ['🌙', 'Moon', 900, '#ffe9a8', '#7c83c9', 'Good night, from far away'],
  ['🔥', 'Fire', 1000, '#ffb35e', '#ef4444', 'That answer was hot'],
  ['💐', 'Bouquet', 1500, '#ff9fd0', '#22a06b', 'Twelve flowers and a card'],
  ['🌈', 'Rainbow', 1800, '#a5d8ff', '#a855f7', 'After the rain'],
  ['🍾', 'Champagne', 2500, '#ffe08a', '#3f7d3a', 'There is something to celebrate'],
  ['🦄', 'Unicorn', 3500, '#f5c2ff', '#8b5cf6', 'One like you is rare'],
  ['👑', 'Crown', 5000, '#ffd85e', '#b45309', 'Wear it to breakfast'],
  ['💎', 'Diamond', 7500, '#a5f3fc', '#2563eb', 'Keeps its light'],
  ['🎁', 'Luxury Hamper', 9900, '#ff9fd0', '#d9116a', 'Ribbon, bow and everything inside'],
  ['🌼', 'Golden Flower', 15_000, '#ffe08a', '#d97706', 'The rarest in the shop'],
]
const catalog: GiftCatalogItem[] = rows.map(
  ([emoji, name, price_cents, glow_color, g2_color, description], n) => ({
    id: n + 1,
    name,
    emoji,
    price_cents,
    price_formatted: dollars(price_cents),
    description,
    glow_color,
    g2_color,
  }),
)

/** The shop's items; each backend has its own, since operators may change them. */
export const catalogOf = slot(() => structuredClone(catalog))

export const walletOf = ({ wallet }: Person): GiftWallet => ({
  ...wallet,
  balance_formatted: dollars(wallet.balance_cents),
  points_formatted: `${wallet.points_balance.toLocaleString('en-US')} Points`,
})

export interface SentGift {
  id: number
  from: number
  to: number
  item: GiftCatalogItem
  message: string | null
  client_id?: string
  at: number
}
export const giftsOf = slot((): SentGift[] => [])

const resultOf = ({ id, item }: SentGift, from: Person): GiftSendResult => ({
  gift_transaction_id: id,
  item_emoji: item.emoji,
  item_name: item.name,
  amount_cents: item.price_cents,
  status: 'delivered',
  sender_balance_cents: from.wallet.balance_cents,
})

/**
 * Pays a gift from the sender's wallet; the receiver earns half of its cents as points. Whoever got no answer and asks
 * again with the same `client_id` pays nothing more.
 */
export function sendGift(world: World, from: Person, request: GiftSendRequest): GiftSendResult {
  const { client_id } = request
  const first = giftsOf(world).find(
    gift => client_id && gift.client_id === client_id && gift.from === from.user_id,
  )
  if (first) return resultOf(first, from)
  const to = world.find({ profile_secure_id: request.receiver_profile_secure_id })
  const item = catalogOf(world).find(({ id }) => id === request.item_id)
  if (!to || isBlocked(world, from, to)) throw refuse(404, 'This person is no longer here.')
  if (to === from) throw refuse(400, 'You cannot send a gift to yourself.')
  if (!item) throw refuse(404, 'This gift is no longer in the shop.')
  if ((request.message?.length ?? 0) > 200) throw refuse(422, 'The note is too long.')
  if (from.wallet.balance_cents < item.price_cents)
    throw refuse(400, 'insufficient balance: add coins to your wallet first.')

  from.wallet.balance_cents -= item.price_cents
  to.wallet.points_balance += pointsFor(item.price_cents)
  const message = request.message ?? null
  const gift = {
    id: world.newId(),
    from: from.user_id,
    to: to.user_id,
    item,
    message,
    client_id,
    at: world.now(),
  }
  giftsOf(world).push(gift)

  const sender_name = from.profile.nick_name
  const paid = { item_emoji: item.emoji, item_name: item.name, amount_cents: item.price_cents }
  world.emit(to, 'gift_received', { sender_name, ...paid })
  notify(world, to, { type: 'gift_received', title: `${sender_name} sent you a gift`, body: item.name, from })
  return resultOf(gift, from)
}
