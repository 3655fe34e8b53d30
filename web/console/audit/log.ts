/*
 * Holds the audit log's filters, the entries shown and the paging. `loadLog` turns the filters
 * into a query and fills `log` with the answer, from which the page numbers are computed.
 */
import { computed, reactive } from 'vue'
import type { AuditEntry } from '#core/records/audit.ts'
import { useToast } from '#ui/useToast.ts'
import { newest } from '../frame/newest.ts'
import { visiblePages as around } from '../kit/pages.ts'
import { fetchLog } from './api.ts'

const SIZE = 50

export const log = reactive({
  entries: [] as AuditEntry[],
  totalCount: 0,
  page: 1,
  pageSize: SIZE,
  // Empty: no filter. Days are those of UTC, as `2027-01-31`.
  filterAction: '',
  filterDateFrom: '',
  filterDateTo: '',
  loading: false,
  /** What is shown could not be replaced by what was asked for. */
  failed: false,
})

/**
 * Rounded up: 101 entries need 3 pages, and none need 0.
 */
export const pageCount = computed(() => Math.ceil(log.totalCount / SIZE))
export const visiblePages = computed(() => around(pageCount.value, log.page, { near: 1, ends: 2 }))

const begin = newest()

export async function loadLog(page = 1): Promise<void> {
  const isNewest = begin()
  const { filterAction, filterDateFrom, filterDateTo } = log
  log.loading = true
  log.page = page
  const query = new URLSearchParams({ page: String(page), page_size: String(SIZE) })
  if (filterAction) query.set('action', filterAction)
  if (filterDateFrom) query.set('date_from', `${filterDateFrom}T00:00:00.000Z`)
  // Reaches to the day's last millisecond, so the same day in both filters covers all of it.
  if (filterDateTo) query.set('date_to', `${filterDateTo}T23:59:59.999Z`)
  try {
    // Without a total, the entries received are taken to be all there are.
    const { entries = [], total_count = entries.length } = await fetchLog(query)
    if (!isNewest()) return
    Object.assign(log, { entries, totalCount: total_count, failed: false })
  } catch {
    if (!isNewest()) return
    log.failed = true
    useToast().show('Failed to load audit log', 'error')
  }
  log.loading = false
}
