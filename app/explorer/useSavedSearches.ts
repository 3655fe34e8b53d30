import { ref } from 'vue'
import type { SavedSearch } from '#core/records/discovery.ts'
import { personal, shallowPersonal } from '../session/personal.ts'
import { sameSession } from '../session/same-session.ts'
import { deleteSearch, fetchSavedSearches, saveSearch } from './api.ts'
import { useExplorerFilters } from './useExplorerFilters.ts'

const { filters } = useExplorerFilters()

const savedSearches = shallowPersonal<SavedSearch[]>(() => [])
const loading = personal(() => false)
const hasFailed = personal(() => false)
/** The row that names a new one. What was typed outlives a closed sheet. */
const isNaming = personal(() => false)
const newName = personal(() => '')

async function loadSavedSearches() {
  const isSame = sameSession()
  loading.value = true
  const found = await fetchSavedSearches().catch(() => null)
  if (!isSame()) return
  loading.value = false
  hasFailed.value = !found
  if (found) savedSearches.value = found
}

const isSaving = ref(false)
/** Keeps the filters as they are now under the typed name. A failure leaves the row as it is. */
async function saveCurrentSearch() {
  const search_name = newName.value.trim()
  if (!search_name || isSaving.value) return
  const isSame = sameSession()
  isSaving.value = true
  const search = { search_name, search_criteria: filters.value }
  const saved = await saveSearch(search).catch(() => undefined)
  isSaving.value = false
  if (!isSame() || !saved) return
  savedSearches.value = [...savedSearches.value, saved]
  // Without a network the answer may come long after: by then, another name may stand there.
  if (newName.value.trim() !== search_name) return
  isNaming.value = false
  newName.value = ''
}

async function deleteSavedSearch(id: SavedSearch['id']) {
  try {
    await deleteSearch(id)
    savedSearches.value = savedSearches.value.filter(search => search.id !== id)
  } catch {
    console.warn('Failed to delete saved search')
  }
}

/** Filters that the person keeps under a name; they are the same on all devices. */
export const useSavedSearches = () => ({
  savedSearches,
  loading,
  hasFailed,
  isNaming,
  newName,
  isSaving,
  loadSavedSearches,
  saveCurrentSearch,
  deleteSavedSearch,
})
