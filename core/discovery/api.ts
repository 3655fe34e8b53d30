import { service, type Way } from '../page/service.ts'
import type {
  BulkDateInvitationRequest,
  BulkDateInvitationResult,
  BulkMessageRequest,
  BulkMessageResult,
} from '../records/bulk.ts'
import type {
  DiscoverySearchRequest,
  DiscoverySearchResult,
  ExplorerBoostStatus,
  MatchListEntry,
  PresenceStatus,
  SavedSearch,
} from '../records/discovery.ts'
import { segment } from '../text/segment.ts'
import { pendingReceivers } from './bulk-dates.ts'
import { readSavedSearches } from './saved-searches.ts'

/**
 * Without a page, the service sends all. The slash before the query is part of the address: without it, a redirect would
 * lose the body.
 */
export function searchPeople(
  ask: DiscoverySearchRequest,
  page: { limit?: number; offset?: number } = {},
  { post }: Pick<Way, 'post'> = service,
) {
  const query = Object.entries(page).map(([name, value]) => `${name}=${value}`)
  return post<DiscoverySearchResult | null>(`/api/search/${query.length ? `?${query.join('&')}` : ''}`, ask)
}

async function people(path: string): Promise<MatchListEntry[]> {
  const found = await service.get<unknown>(path)
  // A list, or a record with one.
  const list = Array.isArray(found) ? found : Object(found).matches
  return Array.isArray(list) ? list : []
}
/** People who like the signed-in person, and are liked. */
export const fetchMutual = () => people('/api/search/mutual-matches')
/** People who wait for an answer to their like. */
export const fetchLikes = () => people('/api/search/likes-received')

export const fetchSavedSearches = async () => readSavedSearches(await service.get('/api/search/saved'))
export type NewSearch = Pick<SavedSearch, 'search_name'> & { search_criteria: object }
/** Nothing when the reply holds no search. */
export const saveSearch = async (search: NewSearch): Promise<SavedSearch | undefined> =>
  readSavedSearches([await service.post('/api/search/saved', search)])[0]
export const deleteSearch = (id: SavedSearch['id']) => service.del(`/api/search/saved/${segment(id)}`)

/** At most 50 people a call. */
export const fetchPresences = async (profile_secure_ids: string[], { post }: Way = service) =>
  (
    await post<{ statuses?: PresenceStatus[] } | null>('/api/messages/batch-online-status', {
      profile_secure_ids,
    })
  )?.statuses ?? []
export const fetchBoost = ({ get }: Way = service) =>
  get<ExplorerBoostStatus | null>('/api/explorer-boost/status')

/** So many people take longer. */
const toMany = { timeoutMs: 60_000 }
export const messageMany = (request: BulkMessageRequest, { post }: Way = service) =>
  post<BulkMessageResult | null>('/api/search/bulk-message', request, toMany)
export const inviteMany = (request: BulkDateInvitationRequest, { post }: Way = service) =>
  post<BulkDateInvitationResult | null>('/api/search/bulk-date-invitation', request, toMany)
/** Profile secure ids of those who still have to answer an invitation. */
export const fetchPendingReceivers = async ({ get }: Way = service) =>
  pendingReceivers(await get('/api/schedule/pending-receiver-ids'))
