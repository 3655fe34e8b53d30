import { computed, reactive } from 'vue'
import { lookFor, nearby } from '#core/parties/own-parties.ts'
import { isSignedIn } from '../party/act.ts'
import { state } from '../state.ts'
import { type PartyOrder, sortParties } from './order.ts'
import { searchOf } from './request.ts'

/** Parties that the list shows at first, and that each press on its end adds. */
const PAGE = 12

const initial = () => ({
  /** What the landing view looks for. */
  heroSearchQuery: '',
  /** Vibes and music, in the order chosen. */
  selectedFilters: [] as string[],
  sortBy: 'recommended' as PartyOrder,
  displayLimit: PAGE,
})
export const search = reactive(initial())

/** What the last search found that was answered. */
export const searchResults = computed(
  () => nearby.value.value?.parties.filter(({ is_past }) => !is_past) ?? [],
)
export const sortedParties = computed(() => sortParties(searchResults.value, search.sortBy))
export const pagedParties = computed(() => sortedParties.value.slice(0, search.displayLimit))
export const hasMoreParties = computed(() => search.displayLimit < searchResults.value.length)
export const loadMoreParties = () => {
  search.displayLimit += PAGE
}

/** Looks for what the filters say now. */
export async function searchNearbyParties() {
  if (!isSignedIn('Please log in to search for parties')) return
  const request = searchOf(state.partyMap.searchFilters, search.selectedFilters, state.userLocation)
  if (await lookFor(request)) search.displayLimit = PAGE
  else window.ToastUtils?.showOnce('Error searching parties. Please try again.', 'error')
}

/** For tests. */
export const resetSearch = () => Object.assign(search, initial())
