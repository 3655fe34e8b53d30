/*
 * Loads the report queue page by page into one reactive object, whose filters are read when a load
 * starts. Only the newest load may change the rows, so a late answer to an earlier filter is
 * dropped. After a failure the earlier rows stay and `failed` is set.
 */
import { computed, reactive } from 'vue'
import type { AdminReport } from '#core/records/moderation.ts'
import { newest } from '../frame/newest.ts'
import { sayNotLoaded } from '../frame/say.ts'
import { visiblePages } from '../kit/pages.ts'
import { fetchReports } from './api.ts'

const SIZE = 50

export const queue = reactive({
  /** `all`: every one. */
  statusFilter: 'pending',
  /** A profile secure id. */
  reportedIdFilter: '',
  reports: [] as AdminReport[],
  totalCount: 0,
  pendingCount: 0,
  page: 1,
  pageSize: SIZE,
  tableLoading: false,
  /** What is shown could not be replaced by what was asked for. */
  failed: false,
})
export const pages = computed(() =>
  visiblePages(Math.ceil(queue.totalCount / SIZE), queue.page, { near: 1, ends: 1 }),
)

const begin = newest()

export async function loadReports(page = 1): Promise<void> {
  const isNewest = begin()
  const { statusFilter, reportedIdFilter } = queue
  queue.tableLoading = true
  queue.page = page
  // The backend is given rows to skip, not a page: page 3 has offset 100.
  const query = new URLSearchParams({ limit: String(SIZE), offset: String((page - 1) * SIZE) })
  if (statusFilter && statusFilter !== 'all') query.set('status', statusFilter)
  if (reportedIdFilter.trim()) query.set('reported_secure_id', reportedIdFilter.trim())
  try {
    const { items = [], total = items.length, pending_count = 0 } = await fetchReports(query)
    // The newer load is still running and clears `tableLoading` itself.
    if (!isNewest()) return
    // What was reviewed meanwhile may have emptied the last page.
    const last = Math.ceil(total / SIZE)
    // Page 3 with a total of 1 becomes page 1. With a total of 0 nothing is asked again, and the
    // empty queue is shown.
    if (last && page > last) return loadReports(last)
    Object.assign(queue, { reports: items, totalCount: total, pendingCount: pending_count, failed: false })
  } catch (error) {
    if (!isNewest()) return
    queue.failed = true
    sayNotLoaded(error, 'Failed to load reports')
  }
  queue.tableLoading = false
}
