/*
 * Sends the tax requests: the list and the export are plain reads, while accepting a profile goes
 * through `sendSensitive`, with the caller saying how to repeat it and how to tell that it is
 * done.
 */
import type { AdminTaxProfile } from '#core/records/tax.ts'
import { directRequest } from '#web/http/direct.ts'
import { goodReply } from '../frame/admin-fetch.ts'
import { type Sensitive, sendSensitive } from '../frame/step-up.ts'

export const fetchProfiles = (query: URLSearchParams) =>
  window.AdminUtils!.adminFetch<AdminTaxProfile[]>(`/api/admin/tax/profiles?${query}`)
export const acceptProfile = (userId: number, how: Pick<Sensitive, 'failed' | 'again' | 'isDone'>) =>
  sendSensitive(`/api/admin/tax/profiles/${userId}/mark-verified`, { by: 'message', ...how })
/** Milliseconds that the file has to arrive. */
const FILE_LIMIT = 60_000
export async function fetchExport(year: number): Promise<Blob> {
  // Made outside the callback, so the time runs from this call on.
  const limits = { signal: AbortSignal.timeout(FILE_LIMIT) }
  return (await goodReply(() => directRequest(`/api/admin/tax/export/${year}`, limits))).blob()
}
