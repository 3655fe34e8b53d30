import { nextTick } from 'vue'
import { type FindMeFilters, findMeQuery, newFindMeFilters } from '#core/find-me/filters.ts'
import { fetchPeople } from '#web/find-me/api.ts'
import { closeMobileFilters } from '../filters/sheet.ts'
import { state } from '../state.ts'
import { initFindmeMap } from './map.ts'
import { findme, findmeFilters } from './state.ts'
import { forgetInterests } from './statuses.ts'

export { initFindmeMap } from './map.ts'
export { loadFindmeStatuses } from './statuses.ts'

/** Milliseconds that a search waits for the next change. */
const PATIENCE = 400

let searches = 0
/** Where the last search went out from. */
let searchedFrom: typeof state.position = null
let timer: ReturnType<typeof setTimeout> | undefined

export const hasSearched = (): boolean => findme.findmeHasSearched

function tellWhy(error: unknown) {
  console.warn('[FindMe] Search failed:', error)
  const { detail, message } = (error ?? {}) as { detail?: unknown; message?: unknown }
  const reason = detail || message
  if (typeof reason !== 'string' || !reason.startsWith('location_required')) return
  if (window.ToastUtils)
    window.ToastUtils.show(
      'Enable location or set your city on your profile before searching FindMe.',
      'warning',
    )
  else alert('Enable location on your profile before searching FindMe.')
}

/** Searches from what the filters say now. Only the newest search counts. */
export async function performFindmeSearch() {
  clearTimeout(timer)
  const search = ++searches
  findme.findmeSearchLoading = true
  searchedFrom = state.position
  const query = findMeQuery({
    filters: findmeFilters,
    statuses: findme.findmeUserStatuses,
    position: state.position,
  })
  try {
    const users = await fetchPeople(query)
    if (search !== searches) return
    findme.findmeUsers = users
    findme.findmeHasSearched = true
    findme.hasSearchFailed = false
  } catch (error) {
    if (search !== searches) return
    findme.hasSearchFailed = true
    tellWhy(error)
  }
  findme.findmeSearchLoading = false
  await nextTick()
  await initFindmeMap()
}

/** The first search often leaves before the browser has said where it is. */
export function searchFromHere() {
  if (searches && state.position !== searchedFrom) void performFindmeSearch()
}

export function debouncedFindmeSearch() {
  clearTimeout(timer)
  timer = setTimeout(performFindmeSearch, PATIENCE)
}

export function changeFindmeFilters(change: Partial<FindMeFilters>) {
  Object.assign(findmeFilters, change)
  debouncedFindmeSearch()
}
export function toggleFindmeChip(filterKey: 'skinTones' | 'languages', value: string) {
  const chosen = findmeFilters[filterKey]
  const others = chosen.filter(other => other !== value)
  changeFindmeFilters({ [filterKey]: others.length < chosen.length ? others : [...chosen, value] })
}

export function findmeResetFilters() {
  Object.assign(findmeFilters, newFindMeFilters())
  forgetInterests()
  void performFindmeSearch()
}
export function applyMobileFindmeFilters() {
  void performFindmeSearch()
  closeMobileFilters()
}
