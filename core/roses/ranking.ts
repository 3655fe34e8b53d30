import { computed } from 'vue'
import { dayOf } from '../dates/days.ts'
import { reading } from '../page/reading.ts'
import type { RoseLeaderboard } from '../records/roses.ts'

export const PAGE_SIZE = 20

const dayName = (day: string) =>
  dayOf(day.slice(0, 10)).toLocaleDateString([], { month: 'short', day: 'numeric' })

/** The week's ranking, page by page: for the screen that makes it. */
export function ranking(fetchPage: (page: number) => Promise<Partial<RoseLeaderboard> | null>) {
  /** The page that was asked for last. */
  let wanted = 1
  const current = reading(async () => {
    for (;;) {
      const page = wanted
      const { leaderboard, total = 0, ...more } = (await fetchPage(page)) ?? {}
      const pages = Math.ceil(total / PAGE_SIZE) || 1
      if (page <= pages)
        return { ...more, entries: Array.isArray(leaderboard) ? leaderboard : [], page, pages }
      // It has become shorter meanwhile.
      if (page === wanted) wanted = pages
    }
  })
  return {
    ...current,
    /** The first and the last day of the week, in words. */
    week: computed(() => {
      const { week_start, week_end } = current.value.value ?? {}
      return week_start && week_end ? [dayName(week_start), dayName(week_end)] : undefined
    }),
    /** One page back or on. Tells whether that page is there. */
    async turn(by: 1 | -1): Promise<boolean> {
      const page = wanted + by
      if (page < 1 || page > (current.value.value?.pages ?? 1)) return false
      wanted = page
      const isRead = await current.read()
      // The next step begins at the page that is seen.
      if (!isRead && page === wanted) wanted = current.value.value?.page ?? 1
      return isRead
    },
  }
}
