import { ref } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import { readClaims } from '#core/page/token-clock.ts'
import { sessionKeys } from '#core/storage/session.ts'

/** Whether a session is stored here. Its access token may have run out. */
export const hasSession = () => !!localStorage.getItem(sessionKeys.accessToken)

/** Whether somebody is signed in, as the last check found it. */
export const signedIn = ref(false)

/**
 * Looks at the stored access token. One without an expiry counts here, though not for the route guard, and none
 * is ever removed: an expired one can still be refreshed.
 */
export function checkAuth(): boolean {
  const claims = readClaims(localStorage.getItem(sessionKeys.accessToken))
  signedIn.value = !!claims && !(claims.exp && claims.exp < Date.now() / 1000)
  return signedIn.value
}
atSessionEnd(checkAuth)
