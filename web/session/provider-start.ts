import type { Provider } from '#core/look/provider-marks.ts'
import { tabKeys } from '#core/storage/session.ts'
import { apiBase } from '../http/api-base.ts'
import { fetchWithin } from '../http/fetch-within.ts'
import { markProviderBegan } from './provider-mark.ts'

/** Milliseconds that the backend has to say that a provider isn't set up. */
const PROBE_LIMIT = 3000

/**
 * Leaves for the provider's sign-in, whose end leads to `returnTo`. False when this provider isn't set up; without
 * an answer the browser finds out by itself.
 */
export async function startProvider(
  provider: Provider,
  returnTo: string,
  givenUp: AbortSignal,
): Promise<boolean> {
  sessionStorage.setItem(tabKeys.oauthReturn, returnTo)
  const address = `${apiBase('local')}/api/auth/${provider}/authorize`
  const reply = await fetchWithin(PROBE_LIMIT, address, { redirect: 'manual', signal: givenUp }).catch(
    () => null,
  )
  if (givenUp.aborted) return true
  if (reply?.status === 503) return false
  markProviderBegan()
  location.href = address
  return true
}
