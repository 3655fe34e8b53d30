import { nextTick } from 'vue'
import { asksForPlace, fetchPeople } from '#core/find-me/api.ts'
import { type FindMeFilters, findMeQuery, newFindMeFilters } from '#core/find-me/filters.ts'
import { interests, leaveOutInterests, ownStatuses } from '#core/find-me/own-statuses.ts'
import { closeMobileFilters } from '../filters/sheet.ts'
import { state } from '../state.ts'
import { initFindmeMap } from './map.ts'
import { findme, findmeFilters } from './state.ts'

export { initFindmeMap } from './map.ts'

/** Milliseconds that a search waits for the next change. */
const PATIENCE = 400

let searches = 0
/** Where the last search went out from, and by which interests. */
let searchedFrom: typeof state.position = null
let searchedBy = ''
let timer: ReturnType<typeof setTimeout> | undefined

export const hasSearched = (): boolean => findme.findmeHasSearched

function tellWhy(error: unknown) {
  console.warn('[FindMe] Search failed:', error)
  if (!asksForPlace(error)) return
  if (window.ToastUtils)
    window.ToastUtils.show(
      'Enable location or set your city on your profile before searching FindMe.',
      'warning',
    )
  else alert('Enable location on your profile before searching FindMe.')
}

/** Searches from what the filters say now. Only the newest search counts. */
export async function performFindmeSearch() {
  const search = ++searches
  findme.findmeSearchLoading = true
  // The first one, too, looks for people who share an interest.
  if (!ownStatuses.value.value) await ownStatuses.refresh()
  if (search !== searches) return
  clearTimeout(timer)
  searchedFrom = state.position
  searchedBy = String(interests.value)
  const query = findMeQuery({
    filters: findmeFilters,
    statuses: interests.value,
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

/** They may have been changed on another device, too. */
export function searchByInterests() {
  if (searches && String(interests.value) !== searchedBy) debouncedFindmeSearch()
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
  leaveOutInterests()
  void performFindmeSearch()
}
export function applyMobileFindmeFilters() {
  void performFindmeSearch()
  closeMobileFilters()
}
