import type { SavedSearch } from '../records/discovery.ts'
import { asRecord } from './as-record.ts'
import { type ExplorerFilters, withStored } from './filters.ts'

/** The saved searches of a reply: a list, or one under `searches`; their criteria as objects or as JSON text. */
export function readSavedSearches(reply: unknown): SavedSearch[] {
  const list = Array.isArray(reply) ? reply : asRecord(reply)?.searches
  if (!Array.isArray(list)) return []
  return list
    .filter(entry => asRecord(entry)?.id != null)
    .map(entry => ({ ...entry, search_criteria: asRecord(entry.search_criteria) ?? {} }))
}

/** The filters after a saved search is applied. Older criteria name the distances `distanceMin`, `distanceMax`. */
export function withSavedSearch(filters: ExplorerFilters, criteria: unknown): ExplorerFilters {
  const { distanceMin, distanceMax, ...rest } = asRecord(criteria) ?? {}
  return withStored(filters, {
    ...(distanceMin !== undefined && { minDistance: distanceMin }),
    ...(distanceMax !== undefined && { maxDistance: distanceMax }),
    ...rest,
  })
}
