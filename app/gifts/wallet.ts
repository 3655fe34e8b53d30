import { readonly } from 'vue'
import { Purse } from '#core/gifts/purse.ts'
import { paymentBooks } from '#core/page/payment-books.ts'
import type { GiftWallet } from '#core/records/gifts.ts'
import { giftKeys } from '#core/storage/gifts.ts'
import { shallowPersonal } from '../session/personal.ts'
import { fetchWallet } from './api.ts'

/** What the person has, as the backend said last. */
const wallet = shallowPersonal<GiftWallet | null>(() => null)

let current: Purse | undefined
export const purse = shallowPersonal(() => {
  current?.end()
  current = new Purse(
    fetchWallet,
    found => {
      wallet.value = found
    },
    paymentBooks(giftKeys.openPayments),
  )
  return current
})

/** For a screen that opens: what can't be read counts as unknown. */
async function loadWallet() {
  const reading = purse.value.read()
  if (!(await reading) && reading === purse.value.last) wallet.value = null
}

/** One wallet for all screens. It is read again after every payment. */
export const useWallet = () => ({ wallet: readonly(wallet), loadWallet })
