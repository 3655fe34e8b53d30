import type { AdminTaxProfile } from '#core/records/tax.ts'
import { directRequest } from '#web/http/direct.ts'
import { type Sensitive, sendSensitive } from '../frame/step-up.ts'

export const fetchProfiles = (query: URLSearchParams) =>
  window.AdminUtils!.adminFetch<AdminTaxProfile[]>(`/api/admin/tax/profiles?${query}`)
export const acceptProfile = (userId: number, how: Pick<Sensitive, 'failed' | 'again'>) =>
  sendSensitive(`/api/admin/tax/profiles/${userId}/mark-verified`, { by: 'message', ...how })
/** The reply is a file. */
export const fetchExport = (year: number) => directRequest(`/api/admin/tax/export/${year}`)
