import { type Ref, ref } from 'vue'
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
import { useApi } from '../session/useApi.ts'
import { fetchBadgeCount, fetchReceived } from './received-invites.ts'

const ROOT = '/api/games/findme'
const api = useApi()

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

async function attempt(name: string, run: () => Promise<void>, loading?: Ref<boolean>) {
  if (loading) loading.value = true
  try {
    await run()
    return true
  } catch (error) {
    console.warn(`[useGames] ${name} failed:`, error)
    return false
  } finally {
    if (loading) loading.value = false
  }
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
    const ask = async () => {
      const path = `${ROOT}/leaderboard?limit=${limit}&scope=${scope}`
      leaderboard.value = ((await api.get<{ leaderboard?: SentRow[] }>(path)).leaderboard ?? []).map(
        completeRow,
      )
    }
    if (!(await attempt('fetchLeaderboard', ask, loadingLeaderboard))) leaderboard.value = []
  }

  async function fetchMyStats() {
    const ask = async () => {
      myStats.value = await api.get<GameStats>(`${ROOT}/stats/me`)
    }
    if (!(await attempt('fetchMyStats', ask, loadingStats))) myStats.value = null
  }

  async function fetchHistory(limit = 20) {
    const ask = async () => {
      history.value = (await api.get<{ history?: unknown[] }>(`${ROOT}/history?limit=${limit}`)).history ?? []
    }
    if (!(await attempt('fetchHistory', ask))) history.value = []
  }

  /** Unless both lists come, both stay as they were. */
  async function fetchInvites() {
    const ask = async () => {
      const [received, sent] = await Promise.all([
        fetchReceived(),
        api.get<{ invites?: GameInviteRow[] }>(`${ROOT}/invites/sent`),
      ])
      pendingInvites.value = received
      sentInvites.value = sent.invites ?? []
    }
    await attempt('fetchInvites', ask, loadingInvites)
  }

  async function fetchMatches() {
    const ask = async () => {
      const reply = await api.get<MatchListEntry[] | null>('/api/search/mutual-matches')
      matches.value = Array.isArray(reply) ? reply : []
    }
    if (!(await attempt('fetchMatches', ask, loadingMatches))) matches.value = []
  }

  async function fetchPopular() {
    const ask = async () => {
      popularGames.value = (await api.get<{ games?: GamePopularity[] }>(`${ROOT}/popular`)).games ?? []
    }
    if (!(await attempt('fetchPopular', ask))) popularGames.value = []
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
    fetchMatchResult: (matchId: string) =>
      api.get<MatchResult>(`${ROOT}/match/${encodeURIComponent(matchId)}/result`),
    loadPlayTab: () => Promise.all([fetchMyStats(), fetchInvites(), fetchMatches()]),
    loadLeaderboardTab: (scope?: LeaderboardScope) =>
      Promise.all([fetchLeaderboard(8, scope), fetchMyStats()]),
    sendInvite: (profileSecureId: string, game: GameId) =>
      api.post(`${ROOT}/invite`, { invited_profile_secure_id: profileSecureId, game_name: game }),
    acceptInvite: (id: string | number) => answer<GameInviteAcceptReply>(id, 'accept'),
    declineInvite: (id: string | number) => answer(id, 'decline'),
    nudgeInvite: (id: string | number) => answer(id, 'nudge'),
  }
}

const answer = <T>(id: string | number, what: 'accept' | 'decline' | 'nudge') =>
  api.post<T>(`${ROOT}/invites/${encodeURIComponent(id)}/${what}`, {})

/** All zero without a player or an answer. */
async function fetchHeadToHead(userId?: number | null): Promise<HeadToHead> {
  const reply = userId
    ? await api.get<Partial<HeadToHead>>(`${ROOT}/head-to-head/${userId}`).catch(() => null)
    : null
  const count = (name: keyof HeadToHead) => reply?.[name] ?? 0
  return {
    your_wins: count('your_wins'),
    their_wins: count('their_wins'),
    ties: count('ties'),
    games: count('games'),
    streak: count('streak'),
  }
}
