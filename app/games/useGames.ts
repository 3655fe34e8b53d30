import { ref } from 'vue'
import { fetchMutual } from '#core/discovery/api.ts'
import { fetchReceived, fetchSent } from '#core/games/api.ts'
import { challenge, takeUp } from '#core/games/own-challenges.ts'
import type { MatchListEntry } from '#core/records/discovery.ts'
import type {
  GameId,
  GameInviteRow,
  GamePopularity,
  GameStats,
  HeadToHead,
  LeaderboardRow,
  LeaderboardScope,
} from '#core/records/games.ts'
import * as api from './api.ts'

export const sendInvite = (invited_profile_secure_id: string, game_name: GameId, via_chat?: true) =>
  challenge({ invited_profile_secure_id, game_name, via_chat })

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

/**
 * Reads one of the lists or records below. What was asked for last counts, whichever answer comes last; a failure is
 * told by `failed`, so that no screen takes it for an empty list.
 */
function reader(name: string) {
  const loading = ref(false)
  const failed = ref(false)
  let latest = 0
  async function read<Reply>(answer: Promise<Reply>, show: (reply?: Reply) => void) {
    const mine = ++latest
    loading.value = true
    let reply: Reply | undefined
    let hasFailed = false
    try {
      reply = await answer
    } catch (error) {
      console.warn(`[useGames] ${name} failed:`, error)
      hasFailed = true
    }
    if (mine !== latest) return
    loading.value = false
    failed.value = hasFailed
    show(reply)
  }
  return { loading, failed, read }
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
  const board = reader('fetchLeaderboard')
  const stats = reader('fetchMyStats')
  const past = reader('fetchHistory')
  const invites = reader('fetchInvites')
  const people = reader('fetchMatches')
  const popular = reader('fetchPopular')

  const fetchLeaderboard = (limit = 8, scope: LeaderboardScope = 'weekly') =>
    board.read(api.fetchLeaderboard(limit, scope), rows => {
      leaderboard.value = (rows ?? []).map(completeRow)
    })
  const fetchMyStats = () =>
    stats.read(api.fetchStats(), reply => {
      myStats.value = reply ?? null
    })
  const fetchHistory = (limit = 20) =>
    past.read(api.fetchHistory(limit), rows => {
      history.value = rows ?? []
    })
  /** Unless both lists come, both stay as they were. */
  const fetchInvites = () =>
    invites.read(Promise.all([fetchReceived(), fetchSent()]), lists => {
      if (lists) [pendingInvites.value, sentInvites.value] = lists
    })
  const fetchMatches = () =>
    people.read(fetchMutual(), rows => {
      matches.value = rows ?? []
    })
  const fetchPopular = () =>
    popular.read(api.fetchPopular(), rows => {
      popularGames.value = rows ?? []
    })

  return {
    leaderboard,
    myStats,
    history,
    pendingInvites,
    sentInvites,
    matches,
    popularGames,
    loadingLeaderboard: board.loading,
    loadingStats: stats.loading,
    loadingInvites: invites.loading,
    loadingMatches: people.loading,
    leaderboardFailed: board.failed,
    statsFailed: stats.failed,
    invitesFailed: invites.failed,
    matchesFailed: people.failed,
    popularFailed: popular.failed,
    fetchLeaderboard,
    fetchMyStats,
    fetchHistory,
    fetchInvites,
    fetchMatches,
    fetchPopular,
    fetchHeadToHead,
    fetchMatchResult: api.fetchMatchResult,
    loadPlayTab: () => Promise.all([fetchMyStats(), fetchInvites(), fetchMatches()]),
    loadLeaderboardTab: (scope?: LeaderboardScope) =>
      Promise.all([fetchLeaderboard(8, scope), fetchMyStats()]),
    sendInvite,
    acceptInvite: takeUp,
    declineInvite: api.declineInvite,
    nudgeInvite: api.nudgeInvite,
  }
}
