import { service } from '../page/service.ts'
import type { MatchListEntry, SavedSearch } from '../records/discovery.ts'
import { segment } from '../text/segment.ts'
import { readSavedSearches } from './saved-searches.ts'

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
