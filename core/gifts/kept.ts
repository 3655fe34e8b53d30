import type { InventoryItem } from '../records/gifts.ts'
import type { ChangeBooks } from './books.ts'
import { heldGifts } from './money.ts'
import { Purse } from './purse.ts'

/** Whoever gives a gift that they keep pays with the gift itself: in this purse, every copy is a coin. */
export const purseOfGifts = (
  fetchInventory: () => Promise<InventoryItem[]>,
  /** Hears of every reading, unless a newer one is on its way. */
  tell: (inventory: InventoryItem[]) => void,
  books?: ChangeBooks,
) =>
  new Purse(
    async () => {
      const items = await fetchInventory()
      return { items, balance_cents: heldGifts(items), points_balance: 0 }
    },
    ({ items }) => tell(items),
    books,
  )
