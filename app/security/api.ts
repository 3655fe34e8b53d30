/*
 * Builds the paths of the admin requests for security data and returns their promises untouched,
 * so failures reach the caller. Days, page and page size go into the query; the scan's id becomes
 * a path segment.
 */
import type { SecurityPosture, SecurityScan, SecurityScanList } from '#core/records/security.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

export const fetchPosture = () => api.get<SecurityPosture | null>('/api/admin/security/posture')
export const fetchScans = (days: number, page: number, pageSize: number) =>
  api.get<SecurityScanList | null>(
    `/api/admin/security/scans?${new URLSearchParams({ days: `${days}`, page: `${page}`, page_size: `${pageSize}` })}`,
  )
export const fetchScan = (id: SecurityScan['scan_id']) =>
  api.get<SecurityScan>(`/api/admin/security/scans/${segment(id)}`)
