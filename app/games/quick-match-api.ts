import type { GameId } from '#core/records/games.ts'
import type {
  QuickMatchCounts,
  QuickMatchEnqueueReply,
  QuickMatchHeartbeatReply,
} from '#core/records/quick-match.ts'
import { needNetwork } from '../session/need-network.ts'
import { useApi } from '../session/useApi.ts'

const ROOT = '/api/games/findme/quick-match'
const api = useApi()

// These two fail without a network. Otherwise they would wait for one, and outlive the search.

/** Also widens a search that runs. */
export async function enqueue(game_ids: GameId[], preferred: GameId | null) {
  needNetwork()
  return api.post<QuickMatchEnqueueReply>(`${ROOT}/enqueue`, {
    game_ids,
    ...(preferred && { preferred_game_id: preferred }),
  })
}
export async function heartbeat() {
  needNetwork()
  return api.post<QuickMatchHeartbeatReply>(`${ROOT}/heartbeat`, {})
}

export const cancel = (game_ids: GameId[]) => api.post(`${ROOT}/cancel`, { game_ids })
/** Sets the other player free at once. */
export const decline = (match_id: string) => api.post(`${ROOT}/decline`, { match_id })

export const onlineCounts = () => api.get<QuickMatchCounts>(`${ROOT}/online-counts`)
export const watchGames = (game_ids: GameId[]) =>
  api.post<{ game_ids?: GameId[] }>(`${ROOT}/watch`, { game_ids })
export const unwatchGames = () => api.post(`${ROOT}/unwatch`, {})
