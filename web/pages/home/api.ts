import { service } from '#core/page/service.ts'
import type { ComingDate } from './cards.ts'

/** A reply of another shape is an empty list. */
export async function fetchDates(): Promise<ComingDate[]> {
  const reply = await service.get<ComingDate[] | null>('/api/schedule/scheduled?include_past=false')
  return Array.isArray(reply) ? reply : []
}
