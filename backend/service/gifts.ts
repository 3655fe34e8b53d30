import type { ChatGiftEntry } from '#core/records/chat.ts'
import type { GiftCatalogItem } from '#core/records/gifts.ts'
import { refuse, slot } from '../kit.ts'
import { sampleGifts } from '../people/gifts.ts'
import type { World } from '../world.ts'
import { dollars } from './money.ts'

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
/** What follows from a gift's price. */
export const pricedAt = (price_cents: number) =>
  ({
    price_cents,
    price_formatted: dollars(price_cents),
    tier: price_cents >= 5000 ? 'takeover' : price_cents >= 1000 ? 'banner' : 'float',
  }) satisfies Partial<GiftCatalogItem>

const catalog: GiftCatalogItem[] = rows.map(
  ([emoji, name, price_cents, glow_color, g2_color, description], n) => ({
    id: n + 1,
    name,
    emoji,
    description,
    glow_color,
    g2_color,
    ...pricedAt(price_cents),
  }),
)

/** Operators may change what stands in the shop. A gift that was sent stays as it was: `item` is replaced, never changed. */
export interface ShopEntry {
  item: GiftCatalogItem
  sort_order: number
  is_active: boolean
  /** When it came into the shop. */
  at: number
}
const OPENED = Date.parse('2024-02-14T09:00:00Z')
export const shopOf = slot((): ShopEntry[] =>
  catalog.map((item, n) => ({ item, sort_order: n * 10, is_active: true, at: OPENED })),
)
export const inOrder = (entries: ShopEntry[]) => entries.toSorted((a, b) => a.sort_order - b.sort_order)

/** What can be bought, in the shop's order. */
export const catalogOf = (world: World): GiftCatalogItem[] =>
  inOrder(shopOf(world).filter(({ is_active }) => is_active)).map(({ item }) => item)

/** A gift that somebody owns or was promised, in the shop or no longer. */
export const anyItemOf = (world: World, id: unknown) => shopOf(world).find(({ item }) => item.id === id)?.item

export function itemOf(world: World, id: unknown): GiftCatalogItem {
  const item = catalogOf(world).find(each => each.id === id)
  if (!item) throw refuse(404, 'This gift is no longer in the shop.')
  return item
}

/** As it was when the shop opened: the samples tell of those days. */
export const giftNamed = (name: string): GiftCatalogItem => catalog.find(item => item.name === name)!

export interface SentGift {
  id: number
  from: number
  to: number
  item: GiftCatalogItem
  message: string | null
  client_id?: string
  at: number
  opened_at?: number
}
/** Every gift that somebody sent, oldest first. */
export const giftsOf = slot((world): SentGift[] =>
  sampleGifts(world).map(({ name, ...sample }) => ({
    ...sample,
    id: world.newId(),
    item: giftNamed(name),
  })),
)

/** A gift as its message in the chat shows it. */
export const cardOf = ({ id, item, message, opened_at }: SentGift): ChatGiftEntry => ({
  gift_transaction_id: id,
  gift_id: id,
  item_emoji: item.emoji,
  item_name: item.name,
  amount_cents: item.price_cents,
  note: message,
  status: 'delivered',
  opened: !!opened_at,
  opened_at: opened_at ? new Date(opened_at).toISOString() : null,
})
