/*
 * Lists, adds and changes gifts in the same shop entries that buyers' catalog is read from, so a
 * change counts at once. Both writing functions run `check` before `apply`, which keeps a refused
 * request from leaving a half-changed entry, and write to the audit log last.
 */
import type { AdminGiftItem, AdminGiftItemWrite } from '#core/records/gifts.ts'
import { refuse } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { audit } from './audit.ts'
import { inOrder, pricedAt, type ShopEntry, shopOf } from './gifts.ts'

// What administrators change in the shop.

type Changes = { [K in keyof AdminGiftItemWrite]?: AdminGiftItemWrite[K] | undefined }

const adminView = ({ item, sort_order, is_active, at }: ShopEntry): AdminGiftItem => ({
  id: item.id,
  emoji: item.emoji,
  name: item.name,
  description: item.description ?? null,
  price_cents: item.price_cents,
  sort_order,
  is_active,
  created_date: new Date(at).toISOString(),
})

/**
 * Includes gifts that are not active, which `catalogOf` leaves out.
 */
export const allGifts = (world: World): AdminGiftItem[] => inOrder(shopOf(world)).map(adminView)

/**
 * A field that is undefined passes, as a change may name just some of them. A price of 0 or 1.5 is
 * refused, and so is a name of spaces alone.
 */
function check({ emoji, name, price_cents, sort_order }: Changes) {
  if (emoji?.trim() === '') throw refuse(422, 'A gift needs an emoji.')
  if (name?.trim() === '') throw refuse(422, 'A gift needs a name.')
  if (price_cents !== undefined && !(Number.isSafeInteger(price_cents) && price_cents > 0))
    throw refuse(422, 'A gift costs at least one cent.')
  if (sort_order != null && !Number.isSafeInteger(sort_order))
    throw refuse(422, 'The order is a whole number.')
}

/**
 * Sent gifts hold on to the old `item`, so it is replaced, not written into. `pricedAt` renews the
 * tier along with the price: going from 900 to 1000 cents turns "float" into "banner". With `??`,
 * null keeps the old value while false still takes a gift out of the shop.
 */
function apply(entry: ShopEntry, { emoji, name, description, price_cents, sort_order, is_active }: Changes) {
  const { item } = entry
  entry.item = {
    ...item,
    emoji: emoji?.trim() ?? item.emoji,
    name: name?.trim() ?? item.name,
    description: description ?? item.description,
    ...pricedAt(price_cents ?? item.price_cents),
  }
  entry.sort_order = sort_order ?? entry.sort_order
  entry.is_active = is_active ?? entry.is_active
}

export function addGift(world: World, by: Person, gift: Changes): AdminGiftItem {
  check(gift)
  const item = { id: world.newId(), name: '', emoji: '', price_cents: 0 }
  const entry: ShopEntry = { item, sort_order: 0, is_active: true, at: world.now() }
  apply(entry, gift)
  shopOf(world).push(entry)
  audit(world, by, 'added_gift', null, { name: entry.item.name })
  return adminView(entry)
}

export function changeGift(world: World, by: Person, id: string | undefined, changes: Changes) {
  // Looks through inactive entries too, so that a withdrawn gift can be brought back. An absent id
  // becomes NaN, which equals nothing, and ends in the 404.
  const entry = shopOf(world).find(({ item }) => item.id === Number(id))
  if (!entry) throw refuse(404, 'There is no such gift.')
  check(changes)
  apply(entry, changes)
  audit(world, by, 'changed_gift', null, { name: entry.item.name, ...changes })
  return adminView(entry)
}
