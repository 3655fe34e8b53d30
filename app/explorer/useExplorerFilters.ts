import { computed, readonly } from 'vue'
import { activeFilterCount, type ExplorerFilters, newFilters } from '#core/discovery/filters.ts'
import * as stored from '#core/discovery/own-filters.ts'
import { withSavedSearch } from '#core/discovery/saved-searches.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import { personal } from '../session/personal.ts'
import { useProfile } from '../session/useProfile.ts'
import { whoIsHere } from '../session/who-is-here.ts'

/** What the deck searches for. The sheet edits it in place: each change counts for every search that follows. */
const filters = personal<ExplorerFilters>(newFilters)
const isSheetOpen = personal(() => false)
const activeCount = computed(() => activeFilterCount(filters.value))

/** Applied before it was known whose they are. */
let unowned = false
atSessionEnd(() => {
  unowned = false
})

const { profile } = useProfile()
/** Stored filters belong to one person. Nobody's are read or written before it is known who is signed in. */
const owner = () => profile.value?.profile_secure_id ?? stored.ownerOfStored(whoIsHere())
/** Whether a search needn't wait for the profile: nothing is stored, or it is known whose it is. */
const isSettled = () => !unowned && stored.ownerOfStored(whoIsHere()) !== undefined

function restoreFilters() {
  const person = owner()
  if (!person) return
  if (unowned) storeFilters()
  else filters.value = stored.restoreFilters(filters.value, person)
}
function storeFilters() {
  const person = owner()
  unowned = !person
  if (person) stored.storeFilters(filters.value, person, whoIsHere())
}
function takeSavedSearch(criteria: unknown) {
  filters.value = withSavedSearch(filters.value, criteria)
}

/** The deck's filters and whether their sheet is open: one for the whole app run. */
export const useExplorerFilters = () => ({
  filters,
  activeCount: readonly(activeCount),
  isSheetOpen,
  openFilters: () => {
    isSheetOpen.value = true
  },
  isSettled,
  restoreFilters,
  storeFilters,
  takeSavedSearch,
})
