import { userIdOf } from '../session/claims.ts'
import { sessionKeys, tabKeys } from '../storage/session.ts'

// Anybody can write a link, and whoever follows one only looks. What an address asks for (a call, a private room, a game)
// begins by itself only where a button of ours led there: it leaves word for that very address, which holds once.
// Neither the referrer nor a value in the address could tell the two apart.

/** Milliseconds that the page may take to come. */
const VALID = 60_000

const plain = (address: string) => {
  const { pathname, search } = new URL(address, location.href)
  return pathname + search
}

/** The entry of the history outlives the session: whoever signs in after them and steps back only looks. */
const whoIsHere = () => userIdOf(localStorage.getItem(sessionKeys.accessToken))

/** For a button of ours, right before it opens the address. */
export function leaveWord(address: string) {
  sessionStorage.setItem(tabKeys.ownWay, JSON.stringify({ address: plain(address), at: Date.now() }))
}

/** Whether a button of ours led to this page. Loaded again, or come back to, it knows it still. */
export function cameByButton(): boolean {
  if (history.state?.ownWayOf === whoIsHere()) return true
  const { address, at } = JSON.parse(sessionStorage.getItem(tabKeys.ownWay) ?? '{}')
  const age = Date.now() - at
  if (address !== plain(location.href) || !(age >= 0 && age < VALID)) return false
  sessionStorage.removeItem(tabKeys.ownWay)
  holdWay()
  return true
}

/** The person has said yes to what the address asks for. */
export const holdWay = () => history.replaceState({ ...history.state, ownWayOf: whoIsHere() }, '')
