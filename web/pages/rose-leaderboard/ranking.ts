import { shallowReactive } from 'vue'
import { dayOf } from '#core/dates/days.ts'
import type { RoseLeaderboardEntry } from '#core/records/roses.ts'
import { fetchLeaderboard, PAGE_SIZE } from './api.ts'

const initial = () => ({
  list: 'loading' as 'loading' | 'rows' | 'failed',
  entries: [] as RoseLeaderboardEntry[],
  week: '',
  /** The page whose rows came last, and how many there are. */
  page: 1,
  pages: 0,
})
export const ranking = shallowReactive(initial())

/** The page that was asked for last. */
let wanted = 1

/** For tests. */
export function resetRanking() {
  wanted = 1
  Object.assign(ranking, initial())
}

const dayName = (day: string) =>
  dayOf(day.slice(0, 10)).toLocaleDateString([], { month: 'short', day: 'numeric' })

export async function loadPage(page: number) {
  wanted = page
  try {
    const { leaderboard, total = 0, week_start, week_end } = await fetchLeaderboard(page)
    // Somebody has gone on meanwhile.
    if (page !== wanted) return
    if (week_start && week_end) ranking.week = `Week of ${dayName(week_start)}–${dayName(week_end)}`
    Object.assign(ranking, {
      list: 'rows',
      entries: leaderboard ?? [],
      page,
      pages: Math.ceil(total / PAGE_SIZE),
    })
  } catch (error) {
    if (page !== wanted) return
    console.warn('[rose-leaderboard]', error)
    ranking.list = 'failed'
    wanted = ranking.page
  }
}

/** One page back or on from the one that was asked for last. */
export function turn(by: 1 | -1) {
  const page = Math.min(Math.max(wanted + by, 1), ranking.pages)
  scrollTo({ top: 0 })
  if (page !== wanted) void loadPage(page)
}

/** "1st", "2nd", "3rd", "#4". */
export const rankText = (rank: number): string => ['1st', '2nd', '3rd'][rank - 1] ?? `#${rank}`

export const capitalised = (word: string): string => word.charAt(0).toUpperCase() + word.slice(1)
