import type { GiftCatalogItem } from '../records/gifts.ts'

type Priced = Pick<GiftCatalogItem, 'id' | 'price_cents'>

/** What gifts for many people cost, in cents. Everybody gets each of the chosen ones. */
export function giftBill<Item extends Priced>(
  catalog: readonly Item[],
  chosen: readonly number[],
  people: number,
  balance: number,
) {
  const perPerson = catalog
    .filter(({ id }) => chosen.includes(id))
    .reduce((sum, { price_cents }) => sum + price_cents, 0)
  const total = perPerson * people
  return {
    perPerson,
    total,
    isOverBalance: total > balance,
    affordable: catalog.filter(({ price_cents }) => price_cents <= balance),
    locked: catalog.filter(({ price_cents }) => price_cents > balance),
  }
}
