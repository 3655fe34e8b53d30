/*
 * Starts an identity check with the vendor and asks how the one of an applicant stands.
 */
import { service } from '#core/page/service.ts'
import type { IdVendorSession, IdVendorStatus } from '#core/records/verification.ts'
import { segment } from '#core/text/segment.ts'

// The app has no identity service.

export const askForVendor = () => service.post<IdVendorSession>('/api/verify/id')
export const readVendorStatus = (applicant: string) =>
  service.get<IdVendorStatus>(`/api/verify/status/${segment(applicant)}`)
