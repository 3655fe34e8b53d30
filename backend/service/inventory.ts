/*
 * Keeps the number of copies of each gift that a person owns, in rows that belong to one world.
 * Buying books the price and then adds a copy, taking lowers the count in the same row, and the
 * listing joins the rows with name, emoji and price. A row that reaches zero stays but is not
 * listed, so a later purchase raises it again under its old id.
 */
import type { InventoryItem } from '#core/records/gifts.ts'
import { refuse, slot } from '../kit.ts'
import { bought } from '../people/gifts.ts'
import type { Person, World } from '../world.ts'
import { anyItemOf, giftNamed, itemOf } from './gifts.ts'
import { book } from './wallet.ts'

/** How many copies of which gift somebody keeps: one row for each. */
interface Holding {
  id: number
  owner: Person
  item_id: number
  quantity: number
}
const holdingsOf = slot((world): Holding[] => {
  const ana = world.find({ nickname: 'ana' })
  const holdings: Holding[] = []
  // `put` gets the list handed in because these first rows are added before `holdingsOf` can
  // return it. A name that comes twice in `bought` gives one row with quantity 2.
  if (ana) for (const [name] of bought) put(world, holdings, ana, giftNamed(name).id)
  return holdings
})

const find = (holdings: Holding[], owner: Person, item_id: number) =>
  holdings.find(holding => holding.owner === owner && holding.item_id === item_id)

function put(world: World, holdings: Holding[], owner: Person, item_id: number) {
  const holding = find(holdings, owner, item_id)
  if (holding) holding.quantity++
  else holdings.push({ id: world.newId(), owner, item_id, quantity: 1 })
}

export const inventoryOf = (world: World, person: Person): InventoryItem[] =>
  holdingsOf(world)
    .filter(({ owner, quantity }) => owner === person && quantity > 0)
    .map(({ id, item_id, quantity }) => {
      const { name, emoji, price_cents } = anyItemOf(world, item_id)!
      return {
        inventory_id: id,
        item_id,
        item_name: name,
        item_emoji: emoji,
        quantity,
        price_cents,
      }
    })

export function buy(world: World, person: Person, item_id: number) {
  const { price_cents } = itemOf(world, item_id)
  // Booked before the copy is added: if this throws, the holdings stay as they were.
  book(world, person, { type: 'gift_purchased', coins: -price_cents })
  put(world, holdingsOf(world), person, item_id)
}

/** Takes one copy out. */
export function take(world: World, person: Person, item_id: number) {
  const holding = find(holdingsOf(world), person, item_id)
  // Covers a missing row as well as one at zero, so the count cannot fall below zero here.
  if (!holding?.quantity) throw refuse(404, 'You have none of these left.')
  holding.quantity--
}
