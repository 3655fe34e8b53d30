import { jsonWithin } from '../http/fetch-within.ts'
import { isUnanswered } from './renew.ts'
import { samePerson, storedToken } from './tokens.ts'

/** Milliseconds for the words of a refusal. */
const PATIENCE = 5000

/**
 * The backend refused a request that was sent with `token`. `again`: the same person has a newer token by now, or the
 * refresh brought one. `over`: the session has ended. `unanswered`: the refresh got no answer, and the session may
 * still be good. `stale`: the request belonged to an earlier session, whose end must not touch the present one.
 */
export async function afterRefusal(
  token: string | null,
  mayRefresh: boolean,
): Promise<'again' | 'over' | 'unanswered' | 'stale'> {
  const isCurrent = () => storedToken() === token
  const began = Date.now()
  const renewed = isCurrent() && mayRefresh && (await window.ApiUtils?.refreshToken())
  if (!isCurrent()) return storedToken() && samePerson(token, storedToken()) ? 'again' : 'stale'
  if (renewed) return 'again'
  return mayRefresh && isUnanswered(began) ? 'unanswered' : 'over'
}

/** The `detail` of a refusal where it is a text, else the empty text. */
export async function detailOf(reply: Response): Promise<string> {
  const body = await jsonWithin<{ detail?: unknown } | null>(PATIENCE, reply).catch(() => null)
  return typeof body?.detail === 'string' ? body.detail : ''
}
