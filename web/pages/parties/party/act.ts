import { shortText } from '#core/errors/short-text.ts'
import { unclearOr } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { PartyId } from '#core/parties/api.ts'
import type { joining } from '#ui/parties/under-way.ts'
import { storedToken } from '#web/session/tokens.ts'

/** Why something wasn't done, in the backend's own words where they are short. What may have worked never reads as failed. */
export function sayFailed(error: unknown, otherwise: string) {
  const { detail } = Object(error) as Partial<ApiErrorShape>
  window.ToastUtils?.show(unclearOr(error, shortText(detail, otherwise)), 'error')
}

/**
 * Does something about a party, unless the same is on its way already. `failed` is said of a failure where nobody has
 * better words.
 */
export const act = (deed: typeof joining, id: PartyId, run: () => Promise<unknown>, failed: string) =>
  deed.run(id, () => run().catch(error => sayFailed(error, failed)))

/** Tells whether somebody is signed in. Otherwise they are led there, and may learn what for. */
export function isSignedIn(why?: string): boolean {
  if (storedToken()) return true
  if (why) window.ToastUtils?.show(why, 'info')
  window.NavigationUtils?.redirectToLogin()
  return false
}
