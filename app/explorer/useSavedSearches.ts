import { ref, shallowRef } from 'vue'
import { readSavedSearches } from '#core/discovery/saved-searches.ts'
import type { SavedSearch } from '#core/records/discovery.ts'
import { segment } from '#core/text/segment.ts'
import { sameSession } from '../session/same-session.ts'
import { useApi } from '../session/useApi.ts'
import { useExplorerFilters } from './useExplorerFilters.ts'

const api = useApi()
const { filters } = useExplorerFilters()

const savedSearches = shallowRef<SavedSearch[]>([])
const loading = ref(false)
/** The row that names a new one. What was typed outlives a closed sheet. */
const isNaming = ref(false)
const newName = ref('')

window.addEventListener('lu:logout', () => {
  savedSearches.value = []
  loading.value = isNaming.value = false
  newName.value = ''
})

async function loadSavedSearches() {
  const isSame = sameSession()
  loading.value = true
  const reply = await api.get('/api/search/saved').catch(() => null)
  if (!isSame()) return
  loading.value = false
  if (reply) savedSearches.value = readSavedSearches(reply)
}

const isSaving = ref(false)
/** Keeps the filters as they are now under the typed name. A failure leaves the row as it is. */
async function saveCurrentSearch() {
  const search_name = newName.value.trim()
  if (!search_name || isSaving.value) return
  const isSame = sameSession()
  isSaving.value = true
  const search = { search_name, search_criteria: filters.value }
  const entry = await api.post('/api/search/saved', search).catch(() => null)
  isSaving.value = false
  const saved = readSavedSearches([entry])
  if (!isSame() || !saved.length) return
  savedSearches.value = [...savedSearches.value, ...saved]
  // Without a network the answer may come long after: by then, another name may stand there.
  if (newName.value.trim() !== search_name) return
  isNaming.value = false
  newName.value = ''
}

async function deleteSavedSearch(id: SavedSearch['id']) {
  try {
    await api.del(`/api/search/saved/${segment(id)}`)
    savedSearches.value = savedSearches.value.filter(search => search.id !== id)
  } catch {
    console.warn('Failed to delete saved search')
  }
}

/** Filters that the person keeps under a name; they are the same on all devices. */
export const useSavedSearches = () => ({
  savedSearches,
  loading,
  isNaming,
  newName,
  isSaving,
  loadSavedSearches,
  saveCurrentSearch,
  deleteSavedSearch,
})
