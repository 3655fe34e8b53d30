import type {
  GameId,
  GameInviteAcceptReply,
  GameInviteRequest,
  GameInviteRow,
  GamePopularity,
  GameRoom,
  GameStats,
  HeadToHead,
  LeaderboardRow,
  LeaderboardScope,
  MatchResult,
} from '#core/records/games.ts'
import type {
  QuickMatchCounts,
  QuickMatchEnqueueReply,
  QuickMatchHeartbeatReply,
} from '#core/records/quick-match.ts'
import { segment } from '#core/text/segment.ts'
import { needNetwork } from '../session/need-network.ts'
import { useApi } from '../session/useApi.ts'

const ROOT = '/api/games/findme'
const api = useApi()

/** Most lists come wrapped in an object, under a name of their own. */
const list = async <Row>(path: string, name: string): Promise<Row[]> =>
  (await api.get<Record<string, Row[] | undefined>>(ROOT + path))[name] ?? []

/** The backend may leave out what is zero or empty. */
export type SentRow = Pick<LeaderboardRow, 'rank' | 'user_id' | 'name'> & Partial<LeaderboardRow>
export const fetchLeaderboard = (limit: number, scope: LeaderboardScope) =>
  list<SentRow>(`/leaderboard?limit=${limit}&scope=${scope}`, 'leaderboard')
export const fetchStats = () => api.get<GameStats>(`${ROOT}/stats/me`)
export const fetchHistory = (limit: number) => list(`/history?limit=${limit}`, 'history')
export const fetchPopular = () => list<GamePopularity>('/popular', 'games')
export const fetchHeadToHead = (userId: number) =>
  api.get<Partial<HeadToHead>>(`${ROOT}/head-to-head/${userId}`)
export const fetchMatchResult = (matchId: string) =>
  api.get<MatchResult>(`${ROOT}/match/${segment(matchId)}/result`)

export const fetchReceivedInvites = () => list<GameInviteRow>('/invites/pending', 'invites')
export const fetchSentInvites = () => list<GameInviteRow>('/invites/sent', 'invites')
// A challenge is meant for now: without a network it fails at once, and doesn't surprise both whenever there is one.

/** `via_chat`: it becomes a message in the conversation of the two, too. */
export async function sendInvite(invited_profile_secure_id: string, game_name: GameId, via_chat?: true) {
  needNetwork()
  return api.post(`${ROOT}/invite`, {
    invited_profile_secure_id,
    game_name,
    via_chat,
  } satisfies GameInviteRequest)
}
const answerInvite = <Reply>(id: string | number, how: 'accept' | 'decline' | 'nudge') =>
  api.post<Reply>(`${ROOT}/invites/${segment(id)}/${how}`, {})
export async function acceptInvite(id: string | number) {
  needNetwork()
  return answerInvite<GameInviteAcceptReply>(id, 'accept')
}
export async function nudgeInvite(id: string | number) {
  needNetwork()
  return answerInvite(id, 'nudge')
}
/** May wait for the network. */
export const declineInvite = (id: string | number) => answerInvite(id, 'decline')

const QUICK = `${ROOT}/quick-match`
// These fail without a network. Otherwise they would wait for one, and outlive the search.

/** Also widens a search that runs. */
export async function enqueue(game_ids: GameId[], preferred: GameId | null) {
  needNetwork()
  return api.post<QuickMatchEnqueueReply>(`${QUICK}/enqueue`, {
    game_ids,
    ...(preferred && { preferred_game_id: preferred }),
  })
}
export async function heartbeat() {
  needNetwork()
  return api.post<QuickMatchHeartbeatReply>(`${QUICK}/heartbeat`, {})
}
/** A search for one game alone, beside the app's own. */
export async function searchGame(game_id: GameId) {
  needNetwork()
  return api.post<QuickMatchEnqueueReply>(`${QUICK}/enqueue`, { game_id })
}
/** Without a network the backend drops the place by itself, before this could arrive. */
export async function leaveGame(game_id: GameId) {
  needNetwork()
  return api.post(`${QUICK}/cancel`, { game_id })
}
export const leaveQueue = (game_ids: GameId[]) => api.post(`${QUICK}/cancel`, { game_ids })
/** Sets the other player free at once. */
export const declineMatch = (match_id: string) => api.post(`${QUICK}/decline`, { match_id })

export const countPlayers = () => api.get<QuickMatchCounts>(`${QUICK}/online-counts`)
export async function watchGames(game_ids: GameId[]) {
  needNetwork()
  return api.post<{ game_ids?: GameId[] }>(`${QUICK}/watch`, { game_ids })
}
export async function unwatchGames() {
  needNetwork()
  return api.post(`${QUICK}/unwatch`, {})
}

const ROOMS = '/api/game-rooms'
// Who opens or enters a room wants to play now.
export const createRoom = (game_name: GameId, max_players: number) =>
  api.post<GameRoom>(ROOMS, { game_name, max_players }, { now: true })
export const joinRoom = (room_code: string) =>
  api.post<GameRoom>(`${ROOMS}/join`, { room_code }, { now: true })
export const leaveRoom = (id: GameRoom['room_id']) => api.post(`${ROOMS}/${segment(id)}/leave`, {})
