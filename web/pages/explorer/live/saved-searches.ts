import { shallowReactive, toRaw } from 'vue'
import { asRecord } from '#core/discovery/as-record.ts'
import type { SavedSearch } from '#core/records/discovery.ts'
import { useToast } from '#ui/useToast.ts'
import { searchForm, takeStored } from '../search/form.ts'
import { performSearch } from '../search/search.ts'
import { deleteSearch, fetchSavedSearches, saveSearch } from './api.ts'

export const saved = shallowReactive({
  savedSearches: [] as readonly SavedSearch[],
  savedSearchesLoading: false,
  /** The field for the new one's name is open. */
  showSaveSearchInput: false,
  saveSearchName: '',
  /** The new one is on its way. */
  isSaving: false,
})

export async function loadSavedSearches() {
  saved.savedSearchesLoading = true
  try {
    const reply = await fetchSavedSearches()
    const list: unknown = reply.ok && (await reply.json())
    if (Array.isArray(list)) saved.savedSearches = list
  } catch {}
  saved.savedSearchesLoading = false
}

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
  if (!name || saved.isSaving) return
  saved.isSaving = true
  try {
    const reply = await saveSearch(name, toRaw(searchForm))
    if (!reply.ok) return
    const made: SavedSearch = await reply.json()
    saved.savedSearches = [...saved.savedSearches, made]
    saved.saveSearchName = ''
    saved.showSaveSearchInput = false
    useToast().show('Search saved!', 'success')
  } catch {
    useToast().show('Failed to save search', 'error')
  } finally {
    saved.isSaving = false
  }
}

export async function deleteSavedSearch(id: SavedSearch['id']) {
  try {
    const reply = await deleteSearch(id)
    if (reply.ok) saved.savedSearches = saved.savedSearches.filter(entry => entry.id !== id)
  } catch {
    useToast().show('Failed to delete saved search', 'error')
  }
}
