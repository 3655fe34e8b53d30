import { LATER } from '#core/page/service.ts'
import type {
  GameId,
  GamePopularity,
  GameRoom,
  GameStats,
  HeadToHead,
  LeaderboardRow,
  LeaderboardScope,
  MatchResult,
} from '#core/records/games.ts'
import type { QuickMatchCounts } from '#core/records/quick-match.ts'
import { segment } from '#core/text/segment.ts'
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

const invite = (id: string | number) => `${ROOT}/invites/${segment(id)}`
export const nudgeInvite = (id: string | number) => api.post(`${invite(id)}/nudge`, {})
/** May wait for the network. */
export const declineInvite = (id: string | number) => api.post(`${invite(id)}/decline`, {}, LATER)

const QUICK = `${ROOT}/quick-match`
export const countPlayers = () => api.get<QuickMatchCounts>(`${QUICK}/online-counts`)
export const watchGames = (game_ids: GameId[]) =>
  api.post<{ game_ids?: GameId[] }>(`${QUICK}/watch`, { game_ids })
export const unwatchGames = () => api.post(`${QUICK}/unwatch`, {})

const ROOMS = '/api/game-rooms'
// Who opens or enters a room wants to play now.
export const createRoom = (game_name: GameId, max_players: number) =>
  api.post<GameRoom>(ROOMS, { game_name, max_players })
export const joinRoom = (room_code: string) => api.post<GameRoom>(`${ROOMS}/join`, { room_code })
export const leaveRoom = (id: GameRoom['room_id']) => api.post(`${ROOMS}/${segment(id)}/leave`, {}, LATER)
