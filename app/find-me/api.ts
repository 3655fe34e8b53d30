/*
 * Reads and replaces the game's data through one API client. A null body or an absent field
 * becomes an empty list or catalog, but a failed request isn't caught here, so callers can tell it
 * from an empty answer.
 */
import type { FindMeStatusCatalog, FindMeUser } from '#core/records/find-me.ts'
import { useApi } from '../session/useApi.ts'

const ROOT = '/api/games/findme'
const api = useApi()

export const fetchPeople = async (query: URLSearchParams): Promise<FindMeUser[]> =>
  (await api.get<{ users?: FindMeUser[] } | null>(`${ROOT}/users?${query}`))?.users ?? []
export const fetchStatuses = async (): Promise<FindMeStatusCatalog> =>
  (await api.get<{ status_data?: FindMeStatusCatalog } | null>(`${ROOT}/statuses`))?.status_data ?? {}
export const fetchMyStatuses = async (): Promise<string[]> =>
  (await api.get<{ statuses?: string[] } | null>(`${ROOT}/my-statuses`))?.statuses ?? []
/** Replaces the list. One that waited for the network would replace a newer one. */
export const saveMyStatuses = (statuses: readonly string[]) => api.put(`${ROOT}/my-statuses`, { statuses })
