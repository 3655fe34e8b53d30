/*
 * Runs the report queue, the suspension of a user and the dashboard's figures against a played
 * backend. `playBackend` takes handlers keyed by method and path, and hands back `asked`, the
 * requests made, and `said`, the messages shown. The queue is one module-wide object that the
 * tests share, so it is put back before each of them. Handlers that return an open promise let a
 * test choose the order in which answers arrive.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { nextTick } from 'vue'
import type { AdminReport } from '#core/records/moderation.ts'
import { stepUp } from '../frame/step-up.ts'
import { sanction, suspendUser } from '../kit/sanctions.ts'
import { playBackend } from '../test-backend.ts'
import { loadReports, queue, selectReport, updateReportStatus } from './queue.ts'
import ReportDetail from './ReportDetail.vue'
import ReportQueue from './ReportQueue.vue'
import { figures, loadStats, trend } from './stats.ts'

const report = (report_id: number, more: Partial<AdminReport> = {}): AdminReport => ({
  report_id,
  reported_user_id: report_id,
  report_type: 'Scam',
  status: 'pending',
  ...more,
})
/**
 * Kept as text, so that each `JSON.parse` gives new arrays that no earlier test has touched.
 * `Object.assign` then fills the same reactive object, which the imported functions and components
 * hold on to.
 */
const fresh = JSON.stringify(queue)
beforeEach(() => void Object.assign(queue, JSON.parse(fresh)))
const stats = { 'GET stats': () => ({}), 'GET stats/moderation': () => ({}) }

test('a decision leads to the next report that waits, unless somebody went on by themselves', async () => {
  // Set only once the PATCH for report 3 reaches its handler, which lets the test hold that answer
  // back.
  let answer!: (report: AdminReport) => void
  const { said } = playBackend({
    ...stats,
    'PATCH reports/1': () => report(1, { status: 'dismissed' }),
    'PATCH reports/3': () =>
      new Promise(resolve => {
        answer = resolve
      }),
  })
  queue.reports = [report(1), report(2, { status: 'action_taken' }), report(3), report(4)]
  selectReport(queue.reports[0]!)
  await updateReportStatus('dismissed')
  expect(said).toEqual(['Report dismissed'])
  // Report 2 is decided already, so the search for a pending one passes over it and stops at 3.
  expect(queue.selectedReport?.report_id).toBe(3)
  const late = updateReportStatus('dismissed')
  // The administrator moves to report 2 while the decision about 3 is still open.
  selectReport(queue.reports[1]!)
  // The PATCH goes out only after the check for a newer decision, so `answer` isn't there at once.
  await expect.poll(() => answer).toBeTruthy()
  answer(report(3, { status: 'dismissed' }))
  await late
  // The late answer still updates report 3 in the list, but leaves the selection where the
  // administrator put it.
  expect(queue.selectedReport?.report_id).toBe(2)
  expect(queue.reports.map(({ status }) => status)).toEqual([
    'dismissed',
    'action_taken',
    'dismissed',
    'pending',
  ])
})

test('what another administrator has decided meanwhile is told, not decided anew', async () => {
  const theirs = { status: 'action_taken', reviewed_by: 'Edda' }
  const { asked, said } = playBackend({
    'GET reports/v2': () => ({ items: [report(1, theirs)] }),
    'GET reports': () => ({ reports: [report(2)], total_count: 1 }),
  })
  // The backend's copy of report 1 is already `action_taken`, while the list here still has it as
  // pending.
  queue.reports = [report(1, { reported_profile_secure_id: 'a' }), report(2)]
  selectReport(queue.reports[0]!)
  await updateReportStatus('dismissed')
  expect(said).toEqual(['Edda was quicker: Actioned'])
  // The reloaded list holds only report 2, so the selection falls to its first row.
  expect(queue.selectedReport?.report_id).toBe(2)
  // No PATCH among the requests: the decision was dropped before it was sent.
  expect(asked.map(({ what }) => what)).toEqual(['GET reports/v2', 'GET reports'])
})

test('nobody is suspended for a report that another administrator has just dismissed, unless it is meant', async () => {
  const read = report(1, { reported_profile_secure_id: 'a' })
  const { asked, said } = playBackend({
    'GET reports/v2': () => ({ items: [{ ...read, status: 'dismissed', reviewed_by: 'Edda' }] }),
    'POST users/1/suspend': () => ({}),
  })
  Object.assign(window.AdminUtils!, { relativeTime: String, formatDate: String })
  // With a proof at hand the suspension needs no password dialog, so the test sees only the check
  // for a newer decision.
  stepUp.mfaSessionToken = 'proof'
  const detail = mount(ReportDetail, { props: { report: read } })
  const button = detail.findAll('button').find(each => each.text() === 'Suspend…')!
  // It takes no tap in its first moment.
  await expect.poll(() => button.trigger('click').then(() => sanction.showSuspendModal)).toBe(true)
  sanction.suspendReason = 'Spam'
  const isAsked = () => asked.some(({ what }) => what === 'POST users/1/suspend')
  await suspendUser()
  // The first try ends with the news about Edda's decision and sends nothing.
  expect([said, isAsked()]).toEqual([['Edda was quicker: Dismissed'], false])
  // Trying again after that news counts as meant, so now the request goes out.
  await suspendUser()
  expect(isAsked()).toBe(true)
  detail.unmount()
})

test('the last one that waited stays, and what is known of its person reaches their other reports', async () => {
  const banned = { reported_user_id: 9, reported_standing: 'banned' } as const
  playBackend({ ...stats, 'PATCH reports/1': () => report(1, { ...banned, status: 'action_taken' }) })
  // Both reports are about user 9, and only the first is pending.
  queue.reports = [
    report(1, { reported_user_id: 9 }),
    report(2, { reported_user_id: 9, status: 'dismissed' }),
  ]
  selectReport(queue.reports[0]!)
  await updateReportStatus('action_taken')
  // No pending report is left to go to, so the selection takes the updated copy of report 1
  // itself.
  expect(queue.selectedReport).toMatchObject({ report_id: 1, status: 'action_taken' })
  // The PATCH answered for report 1 alone; its `reported_standing` was copied to report 2 by the
  // shared user.
  expect(queue.reports[1]!.reported_standing).toBe('banned')
})

test('only the newest question is answered; a failed one leaves the list and says so', async () => {
  // One resolver for each question, in the order asked, so that the answers can be given in
  // reverse.
  const waiting: ((ids: number[]) => void)[] = []
  const { asked } = playBackend({
    'GET reports': () =>
      new Promise(resolve =>
        waiting.push(ids => resolve({ reports: ids.map(id => report(id)), total_count: ids.length })),
      ),
  })
  const first = loadReports()
  queue.reportsStatusFilter = ''
  queue.reportsTypeFilter = 'Scam'
  const second = loadReports()
  // The second question is answered first; the answer to the first then comes too late and must
  // not replace report 5.
  waiting[1]!([5])
  waiting[0]!([1, 2])
  await Promise.all([first, second])
  expect(queue.reports.map(({ report_id }) => report_id)).toEqual([5])
  // The emptied status filter is missing from the second query altogether.
  expect(asked.map(({ query }) => query)).toEqual([
    { page: '1', page_size: '20', status: 'pending' },
    { page: '1', page_size: '20', report_type: 'Scam' },
  ])
  const { said } = playBackend({ 'GET reports': () => Promise.reject(new TypeError('Failed to fetch')) })
  await loadReports(2)
  // The failed load of page 2 ends the loading state and keeps report 5 on show.
  expect(queue).toMatchObject({ failed: true, reportsLoading: false, reports: [{ report_id: 5 }] })
  expect(said).toEqual(['Failed to load reports'])
})

test('a reload goes back to the last page that is left, and keeps to what it shows', async () => {
  // Page 2 comes back empty with a total of 1, so the last page is `ceil(1 / 20)`, which is 1, and
  // `loadReports` asks again for that.
  playBackend({
    'GET reports': ({ query }) => ({ reports: query.page === '1' ? [report(7)] : [], total_count: 1 }),
  })
  selectReport(report(1))
  await loadReports(2)
  // Report 1 isn't on the page that came, so the selection moves to report 7.
  expect([queue.reportsPage, queue.selectedReport?.report_id]).toEqual([1, 7])
})

test('the arrow keys follow the list, also after another filter has put new rows between the old ones', async () => {
  playBackend({})
  window.AdminUtils!.relativeTime = () => ''
  queue.reports = [report(1), report(3)]
  // Attached to the document, because an element outside it can't take the focus that is checked
  // below.
  const list = mount(ReportQueue, { attachTo: document.body })
  // Report 2 slips in between two rows that exist already. Going by the order in which rows were
  // created would lead from 1 to 3.
  queue.reports = [1, 2, 3].map(id => report(id))
  await nextTick()
  const rows = list.findAll('li button')
  await rows[0]!.trigger('keydown', { key: 'ArrowDown' })
  expect(document.activeElement).toBe(rows[1]!.element)
  expect(queue.selectedReport?.report_id).toBe(2)
  list.unmount()
})

test('figures of the moderation may be missing; without the others, the old ones stay', async () => {
  playBackend({
    'GET stats': () => ({ new_users: 3 }),
    'GET stats/moderation': () => Promise.reject(new Error()),
  })
  await loadStats()
  // This time the moderation figures arrive and the main ones fail. Both are stored together or
  // not at all, so `modStats` stays `null` from the first load.
  const { said } = playBackend({
    'GET stats': () => Promise.reject(new Error()),
    'GET stats/moderation': () => ({}),
  })
  await loadStats()
  expect(figures).toEqual({ stats: { new_users: 3 }, modStats: null })
  expect(said).toEqual(['Failed to load stats'])
  // Equal figures and a missing one both give a dash, while a previous 0 is compared like any
  // other number.
  expect([trend(0, 0), trend(1, 0), trend(1, 2), trend(1, null)].map(({ arrow }) => arrow).join('')).toBe(
    '—↑↓—',
  )
})
