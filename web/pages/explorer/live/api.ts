import type { ExplorerFilters } from '#core/discovery/filters.ts'
import { segment } from '#core/text/segment.ts'
import { directPost, directRequest } from '#web/http/direct.ts'

export const fetchPresences = (profile_secure_ids: string[]) =>
  directPost('/api/messages/batch-online-status', { profile_secure_ids })

export const fetchSavedSearches = () => directRequest('/api/search/saved')
export const saveSearch = (search_name: string, search_criteria: ExplorerFilters) =>
  directPost('/api/search/saved', { search_name, search_criteria })
export const deleteSearch = (id: unknown) =>
  directRequest(`/api/search/saved/${segment(id)}`, { method: 'DELETE' })

export const fetchBoost = () => directRequest('/api/explorer-boost/status')
