import { fetchWallet } from '#core/gifts/api.ts'
import { paymentBooks } from '#core/gifts/own-books.ts'
import { Purse } from '#core/gifts/purse.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import { giftKeys } from '#core/storage/gifts.ts'

/** The first script that asks makes it for all: they share its readings, and what is being paid right now. */
const shared = () =>
  (window.__luPurse ??= new Purse(
    fetchWallet,
    detail => window.dispatchEvent(new CustomEvent('lu:wallet', { detail })),
    paymentBooks(giftKeys.openPayments),
  ))
atSessionEnd(() => {
  window.__luPurse?.end()
  delete window.__luPurse
})

/** The purse of whoever is signed in. Every script of the page hears of each reading. */
export const purse: Pick<Purse, 'read' | 'pay' | 'last'> = {
  read: () => shared().read(),
  pay: purchase => shared().pay(purchase),
  get last() {
    return shared().last
  },
}
