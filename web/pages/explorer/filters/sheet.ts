/*
 * Opens and closes the filter sheet through a flag in the shared state. Applying or resetting
 * closes it first and starts the search without waiting for it.
 */
import { performSearch } from '../search/search.ts'
import { state } from '../state.ts'
import { resetForm } from './form.ts'

export function openMobileFilters() {
  state.showMobileFilters = true
}
export function closeMobileFilters() {
  state.showMobileFilters = false
}
export function applyMobileFilters() {
  closeMobileFilters()
  void performSearch()
}
export function resetFiltersFromMobile() {
  closeMobileFilters()
  // Before the search, which reads the form.
  resetForm()
  void performSearch()
}
