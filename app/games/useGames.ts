import { ref } from 'vue'
import type { MatchListEntry } from '#core/records/discovery.ts'
import type {
  GameId,
  GameInviteAcceptReply,
  GameInviteRow,
  GamePopularity,
  GameStats,
  HeadToHead,
  LeaderboardRow,
  LeaderboardScope,
  MatchResult,
} from '#core/records/games.ts'
import { segment } from '#core/text/segment.ts'
import { needNetwork } from '../session/need-network.ts'
import { useApi } from '../session/useApi.ts'

const ROOT = '/api/games/findme'
const api = useApi()

/** Most lists come wrapped in an object, under a name of their own. */
const list = async <Row>(path: string, name: string): Promise<Row[]> =>
  (await api.get<Record<string, Row[] | undefined>>(ROOT + path))[name] ?? []

const received = () => list<GameInviteRow>('/invites/pending', 'invites')

/** How many challenges wait for an answer; 0 when nobody knows. */
export async function fetchBadgeCount(): Promise<number> {
  const invites = await received().catch(() => [])
  return invites.filter(({ status }) => status === 'pending').length
}

type SentRow = Pick<LeaderboardRow, 'rank' | 'user_id' | 'name'> & Partial<LeaderboardRow>
const completeRow = (row: SentRow): LeaderboardRow => ({
  ...row,
  avatar: row.avatar || null,
  score: row.score ?? 0,
  played: row.played ?? 0,
  is_me: !!row.is_me,
  change: row.change ?? 0,
  profile_secure_id: row.profile_secure_id ?? null,
})

/** All zero without a player or an answer. */
async function fetchHeadToHead(userId?: number | null): Promise<HeadToHead> {
  const reply = userId
    ? await api.get<Partial<HeadToHead>>(`${ROOT}/head-to-head/${userId}`).catch(() => null)
    : null
  return {
    your_wins: reply?.your_wins ?? 0,
    their_wins: reply?.their_wins ?? 0,
    ties: reply?.ties ?? 0,
    games: reply?.games ?? 0,
    streak: reply?.streak ?? 0,
  }
}

/** The answer; without one, the console says why. */
async function read<Reply>(name: string, answer: Promise<Reply>, loading = ref(false)) {
  loading.value = true
  try {
    return await answer
  } catch (error) {
    console.warn(`[useGames] ${name} failed:`, error)
  } finally {
    loading.value = false
  }
}

const answerInvite = <Reply>(id: string | number, how: 'accept' | 'decline' | 'nudge') =>
  api.post<Reply>(`${ROOT}/invites/${segment(id)}/${how}`, {})

/** Now or not at all: nobody wants to be taken into a game whenever the network comes back. */
async function acceptInvite(id: string | number) {
  needNetwork()
  return answerInvite<GameInviteAcceptReply>(id, 'accept')
}

/** The games' data. Every caller has lists and flags of its own. What only reads never rejects. */
export function useGames() {
  const leaderboard = ref<LeaderboardRow[]>([])
  const myStats = ref<GameStats | null>(null)
  const history = ref<unknown[]>([])
  const pendingInvites = ref<GameInviteRow[]>([])
  const sentInvites = ref<GameInviteRow[]>([])
  const matches = ref<MatchListEntry[]>([])
  const popularGames = ref<GamePopularity[]>([])
  const loadingLeaderboard = ref(false)
  const loadingStats = ref(false)
  const loadingInvites = ref(false)
  const loadingMatches = ref(false)

  async function fetchLeaderboard(limit = 8, scope: LeaderboardScope = 'weekly') {
    const rows = list<SentRow>(`/leaderboard?limit=${limit}&scope=${scope}`, 'leaderboard')
    leaderboard.value = ((await read('fetchLeaderboard', rows, loadingLeaderboard)) ?? []).map(completeRow)
  }
  async function fetchMyStats() {
    const stats = api.get<GameStats>(`${ROOT}/stats/me`)
    myStats.value = (await read('fetchMyStats', stats, loadingStats)) ?? null
  }
  async function fetchHistory(limit = 20) {
    history.value = (await read('fetchHistory', list(`/history?limit=${limit}`, 'history'))) ?? []
  }
  /** Unless both lists come, both stay as they were. */
  async function fetchInvites() {
    const both = Promise.all([received(), list<GameInviteRow>('/invites/sent', 'invites')])
    const lists = await read('fetchInvites', both, loadingInvites)
    if (lists) [pendingInvites.value, sentInvites.value] = lists
  }
  async function fetchMatches() {
    const reply = await read('fetchMatches', api.get('/api/search/mutual-matches'), loadingMatches)
    matches.value = Array.isArray(reply) ? reply : []
  }
  async function fetchPopular() {
    popularGames.value = (await read('fetchPopular', list<GamePopularity>('/popular', 'games'))) ?? []
  }

  return {
    leaderboard,
    myStats,
    history,
    pendingInvites,
    sentInvites,
    matches,
    popularGames,
    loadingLeaderboard,
    loadingStats,
    loadingInvites,
    loadingMatches,
    fetchLeaderboard,
    fetchMyStats,
    fetchHistory,
    fetchInvites,
    fetchMatches,
    fetchPopular,
    fetchHeadToHead,
    fetchBadgeCount,
    fetchMatchResult: (matchId: string) => api.get<MatchResult>(`${ROOT}/match/${segment(matchId)}/result`),
    loadPlayTab: () => Promise.all([fetchMyStats(), fetchInvites(), fetchMatches()]),
    loadLeaderboardTab: (scope?: LeaderboardScope) =>
      Promise.all([fetchLeaderboard(8, scope), fetchMyStats()]),
    sendInvite: (profileSecureId: string, game: GameId) =>
      api.post(`${ROOT}/invite`, { invited_profile_secure_id: profileSecureId, game_name: game }),
    acceptInvite,
    declineInvite: (id: string | number) => answerInvite(id, 'decline'),
    nudgeInvite: (id: string | number) => answerInvite(id, 'nudge'),
  }
}
