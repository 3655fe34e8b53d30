import { type Ref, ref, shallowRef } from 'vue'
import { defaultSearchName, fromCriteria, toCriteria } from '#core/discovery/criteria.ts'
import type { ExplorerFilters } from '#core/discovery/filters.ts'
import type { SavedSearch } from '#core/records/discovery.ts'
import { useToast } from '#ui/useToast.ts'
import { deleteSearch, fetchSavedSearches, saveSearch } from '../explorer/api.ts'
import { useHaptics } from '../native/haptics.ts'

/** Some have no name. */
export const nameOf = (kept: SavedSearch | null) => kept?.search_name || 'Saved Search'

/** Filters that the person keeps under a name. The deck lists the same, and saves its own. */
export function useKeptSearches(filters: Ref<ExplorerFilters>, search: () => unknown) {
  const { tap, notification } = useHaptics()
  const toast = useToast()

  const searches = shallowRef<SavedSearch[]>([])
  const isLoading = ref(false)
  const hasFailed = ref(false)
  const isListOpen = ref(false)
  async function load() {
    isLoading.value = true
    const found = await fetchSavedSearches().catch(() => null)
    hasFailed.value = !found
    if (found) searches.value = found
    isLoading.value = false
  }
  function openList() {
    void tap()
    isListOpen.value = true
    void load()
  }

  const isNaming = ref(false)
  const name = ref('')
  const isSaving = ref(false)
  function openNaming() {
    void tap()
    name.value = defaultSearchName(filters.value)
    isNaming.value = true
  }
  async function save() {
    const search_name = name.value.trim()
    if (!search_name || isSaving.value) return
    isSaving.value = true
    void tap()
    try {
      const saved = await saveSearch({ search_name, search_criteria: toCriteria(filters.value) })
      if (saved) searches.value = [saved, ...searches.value]
      else void load()
      isNaming.value = false
      toast.show('Search saved', 'success')
      void notification('success')
    } catch {
      toast.show('Failed to save search', 'error')
      void notification('error')
    }
    isSaving.value = false
  }

  function apply(kept: SavedSearch) {
    void tap()
    filters.value = fromCriteria(kept.search_criteria)
    isListOpen.value = false
    toast.show(`Loaded "${nameOf(kept)}"`, 'info')
    void search()
  }

  const isAsking = ref(false)
  const unwanted = shallowRef<SavedSearch | null>(null)
  const isDeleting = ref(false)
  function askToDelete(kept: SavedSearch) {
    void notification('warning')
    unwanted.value = kept
    isAsking.value = true
  }
  async function remove() {
    const id = unwanted.value?.id
    if (id === undefined || isDeleting.value) return
    isDeleting.value = true
    try {
      await deleteSearch(id)
      searches.value = searches.value.filter(kept => kept.id !== id)
      isAsking.value = false
      toast.show('Search deleted', 'success')
      void notification('success')
    } catch {
      toast.show('Failed to delete search', 'error')
      void notification('error')
    }
    isDeleting.value = false
  }

  return {
    searches,
    isLoading,
    hasFailed,
    isListOpen,
    load,
    openList,
    isNaming,
    name,
    isSaving,
    openNaming,
    save,
    apply,
    isAsking,
    unwanted,
    isDeleting,
    askToDelete,
    remove,
  }
}
export type KeptSearches = ReturnType<typeof useKeptSearches>
