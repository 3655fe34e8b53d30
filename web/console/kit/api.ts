/*
 * Reads moderation figures, users and reports through the shared admin fetch. Sanctions are not
 * sent from here: only their path is built, and decide sends it with the proof.
 */
import type { AdminUserDetail } from '#core/records/admin-users.ts'
import type { ModerationStats, ReportQueuePage } from '#core/records/moderation.ts'

const ask = <T>(path: string) => window.AdminUtils!.adminFetch<T>(path)

export const fetchModerationStats = () => ask<ModerationStats>('/api/admin/stats/moderation')
export const fetchUser = (userId: number) => ask<AdminUserDetail>(`/api/admin/users/${userId}`)
/** All reports about somebody, by their secure id. */
export const fetchReportsAbout = (secureId: string) => {
  // One request for up to 50 reports from the start; no further page is fetched.
  const query = new URLSearchParams({ reported_secure_id: secureId, limit: '50', offset: '0' })
  return ask<ReportQueuePage>(`/api/admin/reports/v2?${query}`)
}
export const sanctionPath = (userId: number, kind: 'suspend' | 'unsuspend' | 'ban' | 'unban') =>
  `/api/admin/users/${userId}/${kind}`
