import type { DiscoverySearchRequest, DiscoverySearchResult } from '#core/records/discovery.ts'
import type {
  GameInviteRow,
  GamePopularity,
  GameStats,
  HeadToHead,
  LeaderboardRow,
  LeaderboardScope,
} from '#core/records/games.ts'
import type { QuickMatchCounts } from '#core/records/quick-match.ts'
import { segment } from '#core/text/segment.ts'

const ROOT = '/api/games/findme'

function http() {
  if (!window.ApiUtils) throw new Error('ApiUtils not loaded')
  return window.ApiUtils
}
const read = async <Reply>(path: string) => http().get<Partial<Reply> | null>(path)
/** Who plays is here now: what waited for the network would surprise both. */
const write = async <Reply>(path: string, body?: object) => http().post<Reply>(path, body, { now: true })

export const fetchStats = () => read<GameStats>(`${ROOT}/stats/me`)
export const fetchPopular = () => read<{ games: GamePopularity[] }>(`${ROOT}/popular`)
export const fetchCounts = () => read<QuickMatchCounts>(`${ROOT}/quick-match/online-counts`)
export const fetchLeaderboard = (scope: LeaderboardScope) =>
  read<{ leaderboard: LeaderboardRow[] }>(`${ROOT}/leaderboard?scope=${encodeURIComponent(scope)}`)
/** Some name the fields otherwise. */
export const fetchHeadToHead = (userId: number) =>
  read<HeadToHead & { wins: number; losses: number }>(`${ROOT}/head-to-head/${segment(userId)}`)

type Id = GameInviteRow['id']
export const declineInvite = (id: Id) => write(`${ROOT}/invites/${segment(id)}/decline`)
export const nudgeInvite = (id: Id) => write(`${ROOT}/invites/${segment(id)}/nudge`, {})

/** A list, or a record with one. */
export const fetchMatches = async () => http().get<unknown>('/api/search/mutual-matches')
export const findPeople = (nickname_query: string) =>
  write<DiscoverySearchResult | null>('/api/search/?limit=10&offset=0', {
    nickname_query,
  } satisfies DiscoverySearchRequest)
