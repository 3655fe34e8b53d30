import { reading } from '../page/reading.ts'
import type { SavedSearch } from '../records/discovery.ts'
import * as api from './api.ts'

/** Filters that the person keeps under a name. They are the same on all devices. */
export const searches = reading(api.fetchSavedSearches)

/** The service may give the fields in another order. */
const asText = (criteria: object) =>
  JSON.stringify(Object.entries(JSON.parse(JSON.stringify(criteria)) as object).sort())

/** Keeps one, once: what stands already, by an earlier try whose answer got lost, isn't sent again. */
export async function keepSearch(search: api.NewSearch) {
  const criteria = asText(search.search_criteria)
  const isIt = (one: SavedSearch) =>
    one.search_name === search.search_name && asText(one.search_criteria) === criteria
  if (searches.error.value && !(await searches.read())) throw searches.error.value
  if (searches.value.value?.some(isIt)) return
  const saved = await searches.attempt(
    () => api.saveSearch(search),
    now => now.some(isIt),
  )
  if (saved) searches.change(list => [...list.filter(({ id }) => id !== saved.id), saved])
  else searches.expire()
}

export async function dropSearch(id: SavedSearch['id']) {
  const others = (list: SavedSearch[]) => list.filter(one => one.id !== id)
  await searches.attempt(
    () => api.deleteSearch(id),
    now => others(now).length === now.length,
  )
  searches.change(others)
}
