/*
 * Asks for the security posture, the recent scans or a single one, and starts new scans. Paths are
 * relative to the security address, and a scan id passes through `segment` before it becomes part
 * of one.
 */
import type { SecurityPosture, SecurityScan, SecurityScanList } from '#core/records/security.ts'
import { segment } from '#core/text/segment.ts'

const ask = <T>(path: string, options?: RequestInit) =>
  window.AdminUtils!.adminFetch<T>(`/api/admin/security/${path}`, options)

export const fetchPosture = () => ask<SecurityPosture>('posture')
/** Those of the last 30 days. */
export const fetchScans = () => ask<SecurityScanList>('scans?days=30&page=1&page_size=50')
export const fetchScan = (id: SecurityScan['scan_id']) => ask<SecurityScan>(`scans/${segment(id)}`)
export const triggerScans = () => ask('scans/trigger', { method: 'POST' })
