import { computed } from 'vue'
import { fetchWallet } from '#core/gifts/api.ts'
import { paymentBooks } from '#core/gifts/own-books.ts'
import { Purse } from '#core/gifts/purse.ts'
import { type Reading, reading } from '#core/page/reading.ts'
import type { GiftWallet } from '#core/records/gifts.ts'
import { giftKeys } from '#core/storage/gifts.ts'
import { shallowPersonal } from '../session/personal.ts'

/** What the person has. The purse reads it, and reads it again after every payment. */
export const ownWallet: Reading<GiftWallet> = reading(async () => {
  const found = await purse.value.read()
  if (!found) throw new Error('The wallet could not be read')
  return found
})

let current: Purse | undefined
export const purse = shallowPersonal(() => {
  current?.end()
  current = new Purse(fetchWallet, found => ownWallet.become(found), paymentBooks(giftKeys.openPayments))
  return current
})

/** One wallet for all screens. */
export const useWallet = () => ({
  wallet: computed(() => ownWallet.value.value ?? null),
  loadWallet: ownWallet.read,
})
