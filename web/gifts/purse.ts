import { Purse } from '#core/gifts/purse.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import { fetchWallet } from './api.ts'

/** The purse of whoever is signed in. Every script of the page hears of each reading. */
function begin(): Purse {
  const mine: Purse = new Purse(fetchWallet, detail => {
    if (mine === purse) window.dispatchEvent(new CustomEvent('lu:wallet', { detail }))
  })
  return mine
}
export let purse = begin()
atSessionEnd(() => {
  purse = begin()
})
