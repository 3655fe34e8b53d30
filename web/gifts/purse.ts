import { Purse } from '#core/gifts/purse.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import { fetchWallet } from './api.ts'

/** The first script that asks makes it for all: a purse must know of everything that is paid from it. */
const shared = () =>
  (window.__luPurse ??= new Purse(fetchWallet, detail =>
    window.dispatchEvent(new CustomEvent('lu:wallet', { detail })),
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
