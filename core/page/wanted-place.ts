import { tabKeys } from '../storage/session.ts'

// Where somebody wanted to go, or was, when they had to sign in first. It waits in this tab until they are through with
// all that comes before it: a code, new terms, a new account. It may tell whom they write to, so nobody else is led there.

type Id = number | string | null
interface Wanted {
  path: string
  /** Null until somebody signs in. */
  owner: Id
}

const read = (): Wanted | null => JSON.parse(sessionStorage.getItem(tabKeys.wantedPlace) ?? 'null')
const write = (wanted: Wanted) => sessionStorage.setItem(tabKeys.wantedPlace, JSON.stringify(wanted))

/** Asked for once more, it stays its owner's. */
export function keepWantedPlace(path: string, owner: Id = null) {
  if (owner !== null || read()?.path !== path) write({ path, owner })
}

/** Somebody has signed in: what was wanted before that is theirs now, unless it was somebody else's already. */
export function claimWantedPlace(person: Id) {
  const wanted = read()
  if (wanted?.owner === null) write({ ...wanted, owner: person })
}

/** Gives it once, and to its owner only. */
export function takeWantedPlace(person: Id): string | undefined {
  const wanted = read()
  sessionStorage.removeItem(tabKeys.wantedPlace)
  if (wanted && String(wanted.owner ?? person) === String(person)) return wanted.path
}
