import type { AdminReport } from '#core/records/moderation.ts'
import { useToast } from '#ui/useToast.ts'
import { fetchReportsAbout } from './api.ts'
import { statusLabel } from './marks.ts'

/** A report as it is now, if it can be had. */
export async function reportNow({ report_id, reported_profile_secure_id: id }: AdminReport) {
  const { items = [] } = id ? await fetchReportsAbout(id) : {}
  return items.find(report => report.report_id === report_id)
}

/**
 * The report, if another administrator has decided about it since it was read. Then it says so: whoever wrote it is told
 * of each decision, and should not be told of two.
 */
export async function newerDecision(report: AdminReport): Promise<AdminReport | undefined> {
  const now = await reportNow(report).catch(() => undefined)
  if (!now || now.status === report.status) return
  useToast().show(`${now.reviewed_by || 'Somebody'} was quicker: ${statusLabel(now.status)}`, 'info')
  return now
}
