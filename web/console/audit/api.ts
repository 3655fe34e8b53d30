/*
 * Fetches one page of the audit log, filtered by the query.
 */
import type { AuditLogPage } from '#core/records/audit.ts'

export const fetchLog = (query: URLSearchParams) =>
  window.AdminUtils!.adminFetch<AuditLogPage>(`/api/admin/audit-log?${query}`)
