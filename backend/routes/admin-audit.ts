/*
 * Shows administrators the audit log, filtered by action and time and cut into pages. The log is
 * read only after the services that may still add to it have been called, then filtered, sliced
 * and turned into the records the client expects.
 */
import type { AuditEntry, AuditLogPage } from '#core/records/audit.ts'
import { refuse, routes } from '../kit.ts'
import { needAdmin } from '../service/admin.ts'
import { type Audited, auditLog } from '../service/audit.ts'
import { findFlags } from '../service/flags.ts'
import { reportsOf } from '../service/reports.ts'
import { sanctionsOf } from '../service/sanctions.ts'

/**
 * `by` and `about` may be missing, and their fields then become null.
 */
const entryView = ({ id, at, action, by, about, details }: Audited): AuditEntry => ({
  entry_id: id,
  action,
  details,
  created_date: new Date(at).toISOString(),
  admin_user_id: by?.user_id ?? null,
  admin_nickname: by?.profile.nick_name ?? null,
  admin_photo_url: by?.profile.primary_photo_url ?? null,
  target_user_id: about?.user_id ?? null,
  target_nickname: about?.profile.nick_name ?? null,
})

/**
 * A missing or empty text gives `otherwise`. A date without a time is read as midnight UTC.
 */
function momentOf(text: string | undefined, otherwise: number): number {
  const at = text ? Date.parse(text) : otherwise
  if (Number.isNaN(at)) throw refuse(422, 'This is no date.')
  return at
}

export default routes(on => {
  on.get(
    '/api/admin/audit-log',
    ({ world, me, query }): AuditLogPage => {
      needAdmin(me)
      // The samples write down their past when they are first asked for.
      reportsOf(world)
      // The results are dropped; what counts is that these calls come before `auditLog` is read.
      findFlags(world, {})
      sanctionsOf(world, me)
      const { action } = query
      // The infinities leave a side open: without `date_from`, no entry is too old. Both bounds
      // are inclusive.
      const [from, to] = [
        momentOf(query.date_from, Number.NEGATIVE_INFINITY),
        momentOf(query.date_to, Number.POSITIVE_INFINITY),
      ]
      const found = auditLog(world).filter(
        entry => (!action || entry.action === action) && entry.at >= from && entry.at <= to,
      )
      const size = Number(query.page_size ?? 50)
      // Pages count from 1: page 3 with 20 to a page begins at 40 and shows entries 40 to 59. The
      // total counts all that was found, not just the page.
      const begin = (Number(query.page ?? 1) - 1) * size
      return { entries: found.slice(begin, begin + size).map(entryView), total_count: found.length }
    },
    { query: ['page', 'page_size', 'action', 'date_from', 'date_to'] },
  )
})
