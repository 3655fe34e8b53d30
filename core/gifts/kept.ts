import type { InventoryItem } from '../records/gifts.ts'
import { heldGifts } from './money.ts'
import { type Attempt, Purse } from './purse.ts'

/** Whoever gives a gift that they keep pays with the gift itself: in this purse, every copy is a coin. */
export const purseOfGifts = (
  fetchInventory: () => Promise<InventoryItem[]>,
  /** Hears of every reading, unless a newer one is on its way. */
  tell: (inventory: InventoryItem[]) => void,
  open?: Map<string, Attempt>,
) =>
  new Purse(
    async () => {
      const items = await fetchInventory()
      return { items, balance_cents: heldGifts(items), points_balance: 0 }
    },
    ({ items }) => tell(items),
    open,
  )
