/*
 * Asks for a part of the report queue and sends reviews, both through the admin client, which must
 * be on `window` by then.
 */
import type { ReportQueuePage, ReportReviewRequest } from '#core/records/moderation.ts'

export const fetchReports = (query: URLSearchParams) =>
  window.AdminUtils!.adminFetch<ReportQueuePage>(`/api/admin/reports/v2?${query}`)
export const sendReview = (reportId: number, request: ReportReviewRequest) =>
  window.AdminUtils!.adminFetch(`/api/admin/reports/${reportId}/review`, {
    method: 'POST',
    body: JSON.stringify(request),
  })
