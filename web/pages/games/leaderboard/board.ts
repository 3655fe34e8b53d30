import { shallowReactive } from 'vue'
import type { boards } from '#core/games/own-games.ts'
import type { LeaderboardRow, LeaderboardScope } from '#core/records/games.ts'

export const lbScopeTabs: { value: LeaderboardScope; label: string }[] = [
  { value: 'weekly', label: 'Weekly' },
  { value: 'matches', label: 'Matches' },
  { value: 'all-time', label: 'All-time' },
]

export type Board = (typeof boards)[LeaderboardScope]

/** The board that the full view shows. Beside the games stands the week's. */
export const leaderboard = shallowReactive({ lbScope: 'weekly' as LeaderboardScope })
export function setLbScope(scope: LeaderboardScope) {
  leaderboard.lbScope = scope
}

/** A board's rows by where they stand, not by the rank that they name. */
export function placesOf({ value: { value: all = [] } }: Board) {
  return {
    lbTop3: all.slice(0, 3),
    lbRestRows: all.slice(3),
    lbRailRows: all.slice(3, 8),
    lbMyRow: all.find(({ is_me }) => is_me),
  }
}
export const sparks = (row: Pick<LeaderboardRow, 'score'>): string => row.score.toLocaleString()
