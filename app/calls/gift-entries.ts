import { dollars } from '#core/gifts/money.ts'
import type { GiftCatalogItem } from '#core/records/gifts.ts'

/** A gift as the sheet of a call offers it. Without an id it can be looked at, not sent. */
export interface GiftEntry {
  item_id?: number
  price_cents: number
  emoji: string
  name: string
}

/** What the sheet shows as long as the shop has nothing to offer. */
export const samples: GiftEntry[] = [
  { price_cents: 500, emoji: '✨', name: 'Sparkle' },
  { price_cents: 1000, emoji: '👑', name: 'Crown' },
  { price_cents: 2500, emoji: '💎', name: 'Diamond' },
  { price_cents: 5000, emoji: '🎀', name: 'Hamper' },
]

/** There is little room, but nobody pays more than the tag says. */
export const priceTag = (cents: number): string => dollars(cents).replace('.00', '')

type Item = Omit<GiftCatalogItem, 'id'> & { id?: number; item_id?: number }
export type Catalog = Item[] | { items?: Item[] }

/** The four cheapest, cheapest first. */
export function entriesOf(catalog: Catalog): GiftEntry[] {
  const items = Array.isArray(catalog) ? catalog : (catalog.items ?? [])
  const entries = items
    .filter(({ price_cents }) => price_cents > 0)
    .sort((one, other) => one.price_cents - other.price_cents)
    .slice(0, 4)
    .map(item => ({ ...item, item_id: item.item_id ?? item.id }))
  return entries.length ? entries : samples
}
