import { LATER, service } from '../page/service.ts'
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
} from '../records/games.ts'
import type {
  QuickMatchCounts,
  QuickMatchEnqueueReply,
  QuickMatchHeartbeatReply,
} from '../records/quick-match.ts'
import { segment } from '../text/segment.ts'

const ROOT = '/api/games/findme'

/** Lists come wrapped in an object, under a name of their own. */
const list = async <Row>(path: string, name: string): Promise<Row[]> =>
  (await service.get<Record<string, Row[] | undefined> | null>(ROOT + path))?.[name] ?? []

/** Those that are open: not answered yet, or accepted and not played to the end. */
export const fetchSent = () => list<GameInviteRow>('/invites/sent', 'invites')
export const fetchReceived = () => list<GameInviteRow>('/invites/pending', 'invites')
export const sendInvite = (invite: GameInviteRequest) =>
  service.post<{ message?: string } | null>(`${ROOT}/invite`, invite)

export type InviteId = string | number
const answer = (id: InviteId, how: string) => `${ROOT}/invites/${segment(id)}/${how}`
export const acceptInvite = (id: InviteId) =>
  service.post<Partial<GameInviteAcceptReply> | null>(answer(id, 'accept'), {})
/** Nobody waits for it. */
export const declineInvite = (id: InviteId) => service.post(answer(id, 'decline'), {}, LATER)
export const nudgeInvite = (id: InviteId) => service.post(answer(id, 'nudge'), {})

/** Records and rows may lack what is zero or empty. */
export const fetchStats = async () => (await service.get<Partial<GameStats> | null>(`${ROOT}/stats/me`)) ?? {}
export const fetchPopular = () => list<GamePopularity>('/popular', 'games')
export type SentRow = Pick<LeaderboardRow, 'rank' | 'user_id' | 'name'> & Partial<LeaderboardRow>
export const fetchLeaderboard = (scope: LeaderboardScope) =>
  list<SentRow>(`/leaderboard?scope=${scope}`, 'leaderboard')
/** Some name the fields otherwise. */
export const fetchHeadToHead = (userId: number) =>
  service.get<Partial<HeadToHead & { wins: number; losses: number }> | null>(
    `${ROOT}/head-to-head/${segment(userId)}`,
  )
export const fetchMatchResult = (matchId: string) =>
  service.get<MatchResult>(`${ROOT}/match/${segment(matchId)}/result`)

const QUEUE = `${ROOT}/quick-match`
/** Also changes a place that there is. */
export const enqueue = (game_ids: GameId[], preferred?: GameId | null) =>
  service.post<QuickMatchEnqueueReply>(`${QUEUE}/enqueue`, {
    game_ids,
    ...(preferred && { preferred_game_id: preferred }),
  })
export const fetchCounts = () => service.get<Partial<QuickMatchCounts> | null>(`${QUEUE}/online-counts`)
export const heartbeat = () => service.post<QuickMatchHeartbeatReply>(`${QUEUE}/heartbeat`, {})

/** Whoever leaves a queue or a match often leaves the page, too. */
const LAST = { ...LATER, keepalive: true }
export const leaveQueue = (game_ids: GameId[]) => service.post(`${QUEUE}/cancel`, { game_ids }, LAST)
/** Sets the other player free at once. */
export const declineMatch = (match_id: string) => service.post(`${QUEUE}/decline`, { match_id }, LAST)

const ROOMS = '/api/game-rooms'
export type RoomId = GameRoom['room_id']
const room = (id: RoomId) => `${ROOMS}/${segment(id)}`
export const createRoom = (game_name: string, max_players: number) =>
  service.post<GameRoom>(ROOMS, { game_name, max_players })
export const joinRoom = (room_code: string) => service.post<GameRoom>(`${ROOMS}/join`, { room_code })
export const fetchRoom = (id: RoomId) => service.get<GameRoom>(room(id))
export const startRoom = (id: RoomId) => service.post<GameRoom>(`${room(id)}/start`, {})
export const leaveRoom = (id: RoomId) => service.post(`${room(id)}/leave`, {}, LATER)
