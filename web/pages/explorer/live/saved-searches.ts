import { shallowReactive, toRaw } from 'vue'
import { asRecord } from '#core/discovery/as-record.ts'
import { dropSearch, keepSearch } from '#core/discovery/own-searches.ts'
import { failureText } from '#core/errors/unclear.ts'
import type { SavedSearch } from '#core/records/discovery.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { searchForm, takeStored } from '../search/form.ts'
import { performSearch } from '../search/search.ts'

export const saved = shallowReactive({
  /** The field for the new one's name is open. */
  showSaveSearchInput: false,
  saveSearchName: '',
})
/** By name. */
export const saving = underWay<string>()

/** Filters that it doesn't name stay. */
export function applySavedSearch(criteria: unknown) {
  const record = { ...asRecord(criteria) }
  // These two are as old as the first saved searches: the form's names win where both are there.
  record.minDistance = record.distanceMin ?? record.minDistance
  record.maxDistance = record.distanceMax ?? record.maxDistance
  if ('genders' in record && !Array.isArray(record.genders))
    record.genders = record.genders ? [record.genders] : []
  takeStored(record)
  return performSearch()
}

export async function saveCurrentSearch() {
  const name = saved.saveSearchName.trim()
  if (!name || saving.has(name)) return
  try {
    const search_criteria = { ...toRaw(searchForm) }
    await saving.run(name, () => keepSearch({ search_name: name, search_criteria }))
  } catch (error) {
    return useToast().show(failureText(error, 'Failed to save search'), 'error')
  }
  useToast().show('Search saved!', 'success')
  if (saved.saveSearchName.trim() !== name) return
  saved.saveSearchName = ''
  saved.showSaveSearchInput = false
}

export const deleteSavedSearch = (id: SavedSearch['id']) =>
  dropSearch(id).catch(error => useToast().show(failureText(error, 'Failed to delete saved search'), 'error'))
