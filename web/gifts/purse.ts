import { Purse } from '#core/gifts/purse.ts'
import { KeptMap } from '#core/page/kept-map.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import { userIdOf } from '#core/session/claims.ts'
import { giftKeys } from '#core/storage/gifts.ts'
import { storedToken } from '../session/tokens.ts'
import { fetchWallet } from './api.ts'

/** The first script that asks makes it for all: a purse must know of everything that is paid from it. */
const shared = () =>
  (window.__luPurse ??= new Purse(
    fetchWallet,
    detail => window.dispatchEvent(new CustomEvent('lu:wallet', { detail })),
    new KeptMap(sessionStorage, giftKeys.openPayments + userIdOf(storedToken())),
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
