import { apiBase } from '../http/api-base.ts'
import { fetchWithin } from '../http/fetch-within.ts'

/** The player's own profile. Pages of games have no profile cache, and a game never ends a session. */
export const fetchOwnProfile = (token: string, limit: number) =>
  fetchWithin(limit, `${apiBase('keep')}/api/profile/me`, { headers: { Authorization: `Bearer ${token}` } })
