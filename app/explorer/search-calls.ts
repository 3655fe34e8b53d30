import type {
  DiscoverySearchRequest,
  DiscoverySearchResult,
  PresenceStatus,
} from '#core/records/discovery.ts'
import { needNetwork } from '../session/need-network.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

/** The slash before the query is part of the address: without it, a redirect would lose the body. */
export const searchPage = (ask: DiscoverySearchRequest, query: { offset: number; limit: number }) =>
  api.post<DiscoverySearchResult | null>(`/api/search/?offset=${query.offset}&limit=${query.limit}`, ask)

/** At most 50 people a call. */
export async function readPresence(profile_secure_ids: string[]) {
  // Asked every half a minute, it would fill the queue that waits for the network.
  needNetwork()
  return api.post<{ statuses?: PresenceStatus[] } | null>('/api/messages/batch-online-status', {
    profile_secure_ids,
  })
}

/** How many people like the signed-in person. */
export async function countLikesReceived(): Promise<number> {
  const likes = await api.get<unknown>('/api/search/likes-received')
  return Array.isArray(likes) ? likes.length : 0
}
