import { service } from '#core/page/service.ts'
import type { FindMeStatusCatalog, FindMeUser } from '#core/records/find-me.ts'
import type { GameId } from '#core/records/games.ts'
import { directPost } from '../http/direct.ts'

const ROOT = '/api/games/findme'

/** Backends may also send the catalogue by itself. */
export const fetchStatuses = () =>
  service.get<{ status_data?: FindMeStatusCatalog } | null>(`${ROOT}/statuses`)

export const fetchOwnStatuses = async (): Promise<string[]> =>
  (await service.get<{ statuses?: string[] }>(`${ROOT}/my-statuses`))?.statuses ?? []

/** A list that waited for the network would replace a newer one. */
export const saveOwnStatuses = (statuses: readonly string[]) =>
  service.put(`${ROOT}/my-statuses`, { statuses })

export const fetchPeople = async (query: URLSearchParams): Promise<FindMeUser[]> =>
  (await service.get<{ users?: FindMeUser[] }>(`${ROOT}/users?${query}`))?.users ?? []

/** Goes out now or not at all: nobody waits for a game that was offered an hour ago. */
export const sendGameInvite = (invited_profile_secure_id: string, game_name: GameId) =>
  directPost(`${ROOT}/invite`, { invited_profile_secure_id, game_name })
