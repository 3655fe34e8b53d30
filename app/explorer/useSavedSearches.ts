import { dropSearch, keepSearch } from '#core/discovery/own-searches.ts'
import { failureText } from '#core/errors/unclear.ts'
import type { SavedSearch } from '#core/records/discovery.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { personal } from '../session/personal.ts'
import { sameSession } from '../session/same-session.ts'
import { useExplorerFilters } from './useExplorerFilters.ts'

const { filters } = useExplorerFilters()

/** The row that names a new one. What was typed outlives a closed sheet. */
const isNaming = personal(() => false)
const newName = personal(() => '')
/** By name. */
const saving = underWay<string>()

/** Keeps the filters as they are now under the typed name. A failure leaves the row as it is. */
async function saveCurrentSearch() {
  const search_name = newName.value.trim()
  if (!search_name || saving.has(search_name)) return
  const isSame = sameSession()
  try {
    await saving.run(search_name, () => keepSearch({ search_name, search_criteria: filters.value }))
  } catch (error) {
    if (isSame()) useToast().show(failureText(error, 'Failed to save search'), 'error')
    return
  }
  // By then, another name may stand there.
  if (!isSame() || newName.value.trim() !== search_name) return
  isNaming.value = false
  newName.value = ''
}

async function deleteSavedSearch(id: SavedSearch['id']) {
  try {
    await dropSearch(id)
  } catch (error) {
    useToast().show(failureText(error, 'Failed to delete search'), 'error')
  }
}

/** How the deck's filters are kept under a name. */
export const useSavedSearches = () => ({ isNaming, newName, saving, saveCurrentSearch, deleteSavedSearch })
