/*
 * Serves the console's figures and two views of one set of reports, an older one by page and a v2
 * one by offset. Both lists go through findReports and adminView, and both ways of deciding a
 * report end in decide, so a decision made through one shows in the other. Each handler checks for
 * an administrator before it reads anything.
 */
import type { AdminReportPage, AdminStats, ReportQueuePage } from '#core/records/moderation.ts'
import { routes } from '../kit.ts'
import { needAdmin } from '../service/admin.ts'
import { moderationStats } from '../service/flags.ts'
import { adminView, decide, findReports, reportsOf } from '../service/reports.ts'
import type { World } from '../world.ts'

const WEEK = 7 * 24 * 3600_000

/** How many of these moments lie in the last week, and in the one before. */
const byWeek = (world: World, moments: number[]) =>
  [0, 1].map(ago => {
    // The end of a week belongs to it and the start doesn't, so no moment is counted twice. For
    // ago 0 the span runs from 7 days back up to now, for ago 1 from 14 to 7 days back; a moment
    // exactly 7 days old falls in the earlier one.
    const end = world.now() - ago * WEEK
    return moments.filter(at => at <= end && at > end - WEEK).length
  })

export default routes(on => {
  on.get('/api/admin/stats', ({ world, me }): AdminStats => {
    needAdmin(me)
    const people = world.people.filter(({ isGone }) => !isGone)
    // Without a created_date, Date.parse('') gives NaN, which fails both comparisons: such a
    // person counts in total_users but in neither week.
    const [new_users, new_users_previous] = byWeek(
      world,
      people.map(({ profile }) => Date.parse(profile.created_date ?? '')),
    )
    const [new_reports, new_reports_previous] = byWeek(
      world,
      reportsOf(world).map(({ at }) => at),
    )
    return {
      total_users: people.length,
      new_users,
      new_users_previous,
      new_reports,
      new_reports_previous,
      pending_reports: findReports(world, { status: 'pending' }).length,
    }
  })
  on.get('/api/admin/stats/moderation', ({ world, me }) => {
    needAdmin(me)
    return moderationStats(world)
  })

  on.get(
    '/api/admin/reports',
    ({ world, me, query }): AdminReportPage => {
      needAdmin(me)
      const size = Number(query.page_size ?? 20)
      // Pages count from 1: page 3 of size 20 begins at index 40.
      const begin = (Number(query.page ?? 1) - 1) * size
      const found = findReports(world, { status: query.status, report_type: query.report_type })
      return {
        reports: found.slice(begin, begin + size).map(one => adminView(world, one)),
        total_count: found.length,
      }
    },
    { query: ['page', 'page_size', 'status', 'report_type'] },
  )
  on.patch('/api/admin/reports/:id', { status: 'text' }, ({ world, me, params, body }) => {
    needAdmin(me)
    return adminView(world, decide(world, me, params.id, body.status))
  })

  on.get(
    '/api/admin/reports/v2',
    ({ world, me, query }): ReportQueuePage => {
      needAdmin(me)
      const about = query.reported_secure_id
      const found = findReports(world, { status: query.status, about })
      const begin = Number(query.offset ?? 0)
      // The pending count keeps the person filter but drops the asked status, so it stays the same
      // whichever status is being viewed.
      return {
        items: found.slice(begin, begin + Number(query.limit ?? 50)).map(one => adminView(world, one)),
        total: found.length,
        pending_count: findReports(world, { status: 'pending', about }).length,
      }
    },
    { query: ['limit', 'offset', 'status', 'reported_secure_id'] },
  )
  on.post(
    '/api/admin/reports/:id/review',
    { outcome: 'text', admin_note: 'text?' },
    ({ world, me, params, body }) => {
      needAdmin(me)
      // An outcome of 'dismissed' reaches decide as 'reviewed_dismissed', while the PATCH route
      // above hands its status over unchanged and without a note.
      return adminView(world, decide(world, me, params.id, `reviewed_${body.outcome}`, body.admin_note))
    },
  )
})
