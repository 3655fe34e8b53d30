/*
 * Keeps the filters of the explorer under names, and brings them back, with toasts and haptics for
 * the outcome. Saving turns the shared filters into stored criteria; applying does the reverse,
 * writing into the same ref that the caller passed in, and then starts the caller's search. Naming
 * and deleting each have a dialog that stays open while its request runs and closes when that
 * succeeds, so a failure can be tried again from where the person was.
 */
import { type Ref, ref, shallowRef } from 'vue'
import { defaultSearchName, fromCriteria, toCriteria } from '#core/discovery/criteria.ts'
import type { ExplorerFilters } from '#core/discovery/filters.ts'
import { dropSearch, keepSearch } from '#core/discovery/own-searches.ts'
import { failureText } from '#core/errors/unclear.ts'
import type { SavedSearch } from '#core/records/discovery.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'

/** Some have no name. */
export const nameOf = (kept: SavedSearch | null) => kept?.search_name || 'Saved Search'

/** Filters that the person keeps under a name. The deck lists the same, and saves its own. */
export function useKeptSearches(filters: Ref<ExplorerFilters>, search: () => unknown) {
  const { tap, notification } = useHaptics()
  const toast = useToast()

  const isListOpen = ref(false)
  function openList() {
    void tap()
    isListOpen.value = true
  }

  const isNaming = ref(false)
  const name = ref('')
  /** By name. */
  const saving = underWay<string>()
  function openNaming() {
    void tap()
    // Starts from a name made from the current filters, so whatever was typed and left last time
    // is replaced.
    name.value = defaultSearchName(filters.value)
    isNaming.value = true
  }
  async function save() {
    const search_name = name.value.trim()
    // A name of blanks alone sends nothing, and a second press for a name still on its way is
    // dropped. A different name may be saved meanwhile.
    if (!search_name || saving.has(search_name)) return
    void tap()
    try {
      await saving.run(search_name, () =>
        keepSearch({ search_name, search_criteria: toCriteria(filters.value) }),
      )
      // The dialog may have been opened again, or its text changed, during the request. If
      // "Nearby" was sent and the field now says "Weekend", it stays open.
      if (name.value.trim() === search_name) isNaming.value = false
      toast.show('Search saved', 'success')
      void notification('success')
    } catch (error) {
      toast.show(failureText(error, 'Failed to save search'), 'error')
      void notification('error')
    }
  }

  function apply(kept: SavedSearch) {
    void tap()
    // Must come before the search below, which is called without arguments and has to find the new
    // filters in place.
    filters.value = fromCriteria(kept.search_criteria)
    isListOpen.value = false
    toast.show(`Loaded "${nameOf(kept)}"`, 'info')
    void search()
  }

  const isAsking = ref(false)
  const unwanted = shallowRef<SavedSearch | null>(null)
  const deleting = underWay<SavedSearch['id']>()
  function askToDelete(kept: SavedSearch) {
    void notification('warning')
    unwanted.value = kept
    isAsking.value = true
  }
  async function remove() {
    const id = unwanted.value?.id
    // Compares with undefined, since an id of 0 would count as false.
    if (id === undefined || deleting.has(id)) return
    try {
      await deleting.run(id, () => dropSearch(id))
      // Another one may be asked about by now.
      if (unwanted.value?.id === id) isAsking.value = false
      toast.show('Search deleted', 'success')
      void notification('success')
    } catch (error) {
      toast.show(failureText(error, 'Failed to delete search'), 'error')
      void notification('error')
    }
  }

  return {
    isListOpen,
    openList,
    isNaming,
    name,
    saving,
    openNaming,
    save,
    apply,
    isAsking,
    unwanted,
    deleting,
    askToDelete,
    remove,
  }
}
export type KeptSearches = ReturnType<typeof useKeptSearches>
