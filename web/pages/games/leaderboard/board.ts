import { shallowReactive } from 'vue'
import type { LeaderboardRow, LeaderboardScope } from '#core/records/games.ts'
import { fetchLeaderboard } from '../api.ts'

export const lbScopeTabs: { value: LeaderboardScope; label: string }[] = [
  { value: 'weekly', label: 'Weekly' },
  { value: 'matches', label: 'Matches' },
  { value: 'all-time', label: 'All-time' },
]

/** One of the boards. It keeps its rows while they are read anew. */
const unread = () =>
  shallowReactive({ rows: null as readonly LeaderboardRow[] | null, isLoading: false, hasFailed: false })
export type Board = ReturnType<typeof unread>
export const boards: Record<LeaderboardScope, Board> = {
  weekly: unread(),
  matches: unread(),
  'all-time': unread(),
}

/** The board that the full view shows. Beside the games stands the week's. */
export const leaderboard = shallowReactive({ lbScope: 'weekly' as LeaderboardScope })

export async function loadLeaderboard(scope = leaderboard.lbScope) {
  const board = boards[scope]
  if (board.isLoading) return
  board.isLoading = true
  try {
    board.rows = (await fetchLeaderboard(scope))?.leaderboard ?? []
    board.hasFailed = false
  } catch (error) {
    console.warn('[Games] Could not load leaderboard:', (error as Error).message)
    board.hasFailed = true
  }
  board.isLoading = false
}

export function setLbScope(scope: LeaderboardScope) {
  if (scope === leaderboard.lbScope) return
  leaderboard.lbScope = scope
  void loadLeaderboard(scope)
}

/** A board's rows by where they stand, not by the rank that they name. */
export function placesOf({ rows }: Board) {
  const all = rows ?? []
  return {
    lbTop3: all.slice(0, 3),
    lbRestRows: all.slice(3),
    lbRailRows: all.slice(3, 8),
    lbMyRow: all.find(({ is_me }) => is_me),
  }
}
export const sparks = (row: Pick<LeaderboardRow, 'score'>): string => (row.score ?? 0).toLocaleString()
