/*
 * Holds the reports on show, their filters and the selection in one reactive object, and keeps it
 * in step with the backend. `loadReports` fetches a page and settles which report stays selected.
 * `updateReportStatus` goes through `setStatus`, which looks for a newer decision, writes the
 * status, updates the list and moves the selection on. Overlapping loads are ordered by `newest`,
 * so a late answer to an older question is dropped.
 */
import { computed, reactive } from 'vue'
import type { AdminReport } from '#core/records/moderation.ts'
import type { ReportType } from '#core/records/reports.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { newest } from '../frame/newest.ts'
import { sayFailed } from '../frame/say.ts'
import { newerDecision } from '../kit/newer-decision.ts'
import { visiblePages as around } from '../kit/pages.ts'
import { fetchReports, setReportStatus } from './api.ts'
import { loadStats } from './stats.ts'

const SIZE = 20

export const queue = reactive({
  reports: [] as AdminReport[],
  reportsTotalCount: 0,
  reportsPage: 1,
  reportsPageSize: SIZE,
  /** Empty: every one. */
  reportsStatusFilter: 'pending',
  reportsTypeFilter: '' as ReportType | '',
  reportsLoading: false,
  /** What is shown could not be replaced by what was asked for. */
  failed: false,
  selectedReport: null as AdminReport | null,
})

/**
 * 41 reports at 20 a page give `ceil(2.05)`, so 3 pages; no reports give 0.
 */
export const pageCount = computed(() => Math.ceil(queue.reportsTotalCount / SIZE))
export const visiblePages = computed(() =>
  around(pageCount.value, queue.reportsPage, { near: 1, ends: 1, gap: '...' }),
)

const begin = newest()

export async function loadReports(page = 1): Promise<void> {
  const isNewest = begin()
  const { reportsStatusFilter: status, reportsTypeFilter: type } = queue
  queue.reportsLoading = true
  queue.reportsPage = page
  const query = new URLSearchParams({ page: String(page), page_size: String(SIZE) })
  if (status) query.set('status', status)
  if (type) query.set('report_type', type)
  try {
    const reply = await fetchReports(query)
    // Leaves `reportsLoading` as it is, since a newer load is still waiting and resets it itself.
    if (!isNewest()) return
    // What was decided meanwhile may have emptied the last page.
    const last = Math.ceil(reply.total_count / SIZE)
    // If page 3 was asked for and 40 reports are left, `last` is 2 and that page is loaded
    // instead. A total of 0 must pass on, or page 0 would be asked for.
    if (last && page > last) return loadReports(last)
    queue.reports = reply.reports
    queue.reportsTotalCount = reply.total_count
    queue.failed = false
    const selected = queue.selectedReport
    // Must come after the new list is in place: the selected report is swapped for its fresh copy,
    // else for the first row, and for `null` when the list is empty.
    if (selected) selectReport(findReport(selected.report_id) ?? reply.reports[0] ?? null)
  } catch {
    if (!isNewest()) return
    queue.failed = true
    useToast().show('Failed to load reports', 'error')
  }
  queue.reportsLoading = false
}

const findReport = (id: number) => queue.reports.find(report => report.report_id === id)

export function selectReport(report: AdminReport | null) {
  queue.selectedReport = report
}
export const reportCountForUser = (report: AdminReport) => report.report_count || 0

/** Reports that are being decided. */
export const deciding = underWay<number>()

/** Decides about a report: the selected one, unless another is named. */
export const updateReportStatus = async (status: string, report = queue.selectedReport) =>
  report && deciding.run(report.report_id, () => setStatus(status, report))

async function setStatus(status: string, report: AdminReport) {
  // Somebody else's decision ends this one before anything is written, and the reload brings
  // theirs into the list.
  if (await newerDecision(report)) return loadReports(queue.reportsPage)
  try {
    const updated = await setReportStatus(report.report_id, status)
    const { reported_user_id, reported_standing } = updated
    // The standing belongs to the person, so it is copied to their other reports on this page,
    // which would otherwise show the old one until the next load.
    queue.reports = queue.reports.map(each => {
      if (each.report_id === report.report_id) return updated
      return each.reported_user_id === reported_user_id ? { ...each, reported_standing } : each
    })
    useToast().showOnce(`Report ${status}`, 'success')
    // Somebody may have gone on to another report meanwhile.
    if (queue.selectedReport?.report_id === report.report_id) selectReport(nextPending(updated) ?? updated)
    // A list that was asked for before would bring the old status back.
    if (queue.reportsLoading) void loadReports(queue.reportsPage)
    // Not waited for: the decision stands without it, and `loadStats` tells of its own failure.
    void loadStats()
  } catch (error) {
    sayFailed(error, 'Action failed', 'message')
    // A refusal, too, may mean that somebody was quicker.
    void loadReports(queue.reportsPage)
  }
}

/**
 * Searches the loaded page from its top, so it may lead back: with 1 and 4 pending, deciding 4
 * selects 1.
 */
const nextPending = ({ report_id }: AdminReport) =>
  queue.reports.find(report => report.status === 'pending' && report.report_id !== report_id)
