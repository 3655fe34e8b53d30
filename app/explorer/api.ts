import type {
  DiscoverySearchRequest,
  DiscoverySearchResult,
  ExplorerBoostStatus,
  PresenceStatus,
} from '#core/records/discovery.ts'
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

export const fetchBoost = () => api.get<ExplorerBoostStatus | null>('/api/explorer-boost/status')
