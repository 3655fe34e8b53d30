import * as api from '#core/gifts/api.ts'
import { type Reading, reading } from '#core/page/reading.ts'
import { listen } from '#core/realtime/listen.ts'
import { fetchTaxStatus } from '#core/tax/api.ts'
import { useSocket } from '../realtime/useSocket.ts'
import { catalog } from './catalog.ts'
import { ownInventory } from './inventory.ts'
import { ownWallet } from './wallet.ts'

// The shop's gifts and what the person has, has given and got: the same for every screen.

export { catalog, ownInventory, ownWallet }
/** People whom the shop offers to send gifts to. */
export const recipients = reading(api.fetchRecipients)
export const history = reading(api.fetchHistory)
export const unopened = reading(api.countUnopened)
export const transactions = reading(api.fetchTransactions)
export const cashouts = reading(api.fetchCashouts)
export const taxStatus = reading(fetchTaxStatus)

const expire = (...readings: Pick<Reading<unknown>, 'expire'>[]) => {
  for (const one of readings) one.expire()
}
/** Something was paid. The wallet knows by itself. */
export const expirePaid = () => expire(transactions, history, cashouts, taxStatus)
listen(useSocket(), { gift_received: () => expire(ownWallet, transactions, history, unopened) })

export async function openGift(id: number | string) {
  const opened = await api.openGift(id)
  expire(history, unopened)
  return opened
}
export async function openGifts(ids: (number | string)[]) {
  const opened = await api.openGifts(ids)
  expire(history, unopened)
  return opened
}
