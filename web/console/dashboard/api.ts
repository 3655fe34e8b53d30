/*
 * Sends the dashboard's requests through `window.AdminUtils.adminFetch`, which throws on a
 * refusal. `AdminUtils` is looked up at each call, so it must be set by then.
 */
import type { AdminReport, AdminReportPage, AdminStats } from '#core/records/moderation.ts'

const ask = <T>(path: string, options?: RequestInit) => window.AdminUtils!.adminFetch<T>(path, options)

export const fetchStats = () => ask<AdminStats>('/api/admin/stats')
export const fetchReports = (query: URLSearchParams) => ask<AdminReportPage>(`/api/admin/reports?${query}`)
export const setReportStatus = (reportId: number, status: string) =>
  ask<AdminReport>(`/api/admin/reports/${reportId}`, { method: 'PATCH', body: JSON.stringify({ status }) })
