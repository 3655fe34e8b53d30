import { beforeSessionEnd } from '#core/page/session-end.ts'
import { userIdOf } from '#core/session/claims.ts'
import { LEFT_LIVE_DRAFT, liveTabKeys } from '#core/storage/live.ts'
import { storedToken } from '#web/session/tokens.ts'
import { hasDraft } from './draft.ts'

/**
 * A session that ends, for example by a sign-in on the phone, takes along what this tab remembers. The draft waits for
 * its host until they are back at any of the steps. The returned function stops that.
 */
export function keepDraftForHost(): () => void {
  const place = LEFT_LIVE_DRAFT + userIdOf(storedToken())
  const left = localStorage.getItem(place)
  if (left && !hasDraft()) sessionStorage.setItem(liveTabKeys.draft, left)
  localStorage.removeItem(place)

  return beforeSessionEnd(token => {
    const draft = sessionStorage.getItem(liveTabKeys.draft)
    // Whoever signed out by hand in another tab leaves nothing.
    if (token && draft) localStorage.setItem(place, draft)
  })
}
