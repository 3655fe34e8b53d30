import { goTo } from '#web/navigation/go-to.ts'
import type { Entry } from './entry.ts'

/** Leads on from a check that is done: back to whoever asked for it, else to `next` of the registration. */
export function goOn({ fromTrustCenter, safeReturnTo }: Entry, next: () => void) {
  if (safeReturnTo) goTo(safeReturnTo)
  else if (fromTrustCenter) goTo('trust-center', undefined, '/trust-center/')
  else next()
}
