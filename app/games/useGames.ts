import { ref } from 'vue'
import type { MatchListEntry } from '#core/records/discovery.ts'
import type {
  GameInviteRow,
  GamePopularity,
  GameStats,
  HeadToHead,
  LeaderboardRow,
  LeaderboardScope,
} from '#core/records/games.ts'
import * as api from './api.ts'

/** How many challenges wait for an answer; 0 when nobody knows. */
export async function fetchBadgeCount(): Promise<number> {
  const invites = await api.fetchReceivedInvites().catch(() => [])
  return invites.filter(({ status }) => status === 'pending').length
}

const completeRow = (row: api.SentRow): LeaderboardRow => ({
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
  const reply = userId ? await api.fetchHeadToHead(userId).catch(() => null) : null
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
    const rows = await read('fetchLeaderboard', api.fetchLeaderboard(limit, scope), loadingLeaderboard)
    leaderboard.value = (rows ?? []).map(completeRow)
  }
  async function fetchMyStats() {
    myStats.value = (await read('fetchMyStats', api.fetchStats(), loadingStats)) ?? null
  }
  async function fetchHistory(limit = 20) {
    history.value = (await read('fetchHistory', api.fetchHistory(limit))) ?? []
  }
  /** Unless both lists come, both stay as they were. */
  async function fetchInvites() {
    const both = Promise.all([api.fetchReceivedInvites(), api.fetchSentInvites()])
    const lists = await read('fetchInvites', both, loadingInvites)
    if (lists) [pendingInvites.value, sentInvites.value] = lists
  }
  async function fetchMatches() {
    matches.value = (await read('fetchMatches', api.fetchMutualMatches(), loadingMatches)) ?? []
  }
  async function fetchPopular() {
    popularGames.value = (await read('fetchPopular', api.fetchPopular())) ?? []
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
    fetchMatchResult: api.fetchMatchResult,
    loadPlayTab: () => Promise.all([fetchMyStats(), fetchInvites(), fetchMatches()]),
    loadLeaderboardTab: (scope?: LeaderboardScope) =>
      Promise.all([fetchLeaderboard(8, scope), fetchMyStats()]),
    sendInvite: api.sendInvite,
    acceptInvite: api.acceptInvite,
    declineInvite: api.declineInvite,
    nudgeInvite: api.nudgeInvite,
  }
}
