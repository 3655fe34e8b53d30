import { readSavedSearches } from '#core/discovery/saved-searches.ts'
import type {
  DiscoverySearchRequest,
  DiscoverySearchResult,
  ExplorerBoostStatus,
  PresenceStatus,
  SavedSearch,
} from '#core/records/discovery.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

/** Without a page, the backend sends all. The slash before the query is part of the address: without it, a redirect would lose the body. */
export function searchPeople(ask: DiscoverySearchRequest, page: { offset?: number; limit?: number } = {}) {
  const query = Object.entries(page).map(([name, value]) => `${name}=${value}`)
  return api.post<DiscoverySearchResult | null>(
    `/api/search/${query.length ? `?${query.join('&')}` : ''}`,
    ask,
  )
}

/** At most 50 people a call. Asked every half a minute, it would fill the queue that waits for the network. */
export const fetchPresence = (profile_secure_ids: string[]) =>
  api.post<{ statuses?: PresenceStatus[] } | null>('/api/messages/batch-online-status', {
    profile_secure_ids,
  })

export const fetchSavedSearches = async () => readSavedSearches(await api.get('/api/search/saved'))
/** Nothing when the reply holds no search. */
export const saveSearch = async (search: {
  search_name: string
  search_criteria: object
}): Promise<SavedSearch | undefined> => readSavedSearches([await api.post('/api/search/saved', search)])[0]
export const deleteSearch = (id: SavedSearch['id']) => api.del(`/api/search/saved/${segment(id)}`)

export const fetchBoost = () => api.get<ExplorerBoostStatus | null>('/api/explorer-boost/status')
