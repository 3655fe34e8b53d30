import { computed, reactive } from 'vue'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { isUnanswered } from '#web/session/renew.ts'
import { samePerson, storedToken } from '#web/session/tokens.ts'
import { upToDate } from '../party/records.ts'
import { state } from '../state.ts'
import { fetchNearby } from './api.ts'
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
  /** Something was looked for since the page was loaded. */
  hasBegun: false,
  /** The last search failed; what the one before it found still shows. */
  hasFailed: false,
})
export const search = reactive(initial())

export const sortedParties = computed(() => sortParties(state.partyMap.searchResults, search.sortBy))
export const pagedParties = computed(() => sortedParties.value.slice(0, search.displayLimit))
export const hasMoreParties = computed(() => search.displayLimit < state.partyMap.searchResults.length)
export const loadMoreParties = () => {
  search.displayLimit += PAGE
}

/** Raised by every search: the answers to earlier ones are dropped. */
let latest = 0

/** Looks for what the filters say now. */
export async function searchNearbyParties() {
  const { partyMap } = state
  const mine = ++latest
  const isOld = () => mine !== latest
  partyMap.isLoading = true
  partyMap.hasSearched = false
  search.hasBegun = true
  const began = Date.now()
  const token = storedToken()
  try {
    if (!token) {
      window.ToastUtils?.show('Please log in to search for parties', 'info')
      window.NavigationUtils?.redirectToLogin()
      return
    }
    const request = searchOf(partyMap.searchFilters, search.selectedFilters, state.userLocation)
    const parties = await upToDate(() => fetchNearby(request))
    if (isOld()) return
    partyMap.searchResults = parties.filter(({ is_past }) => !is_past)
    partyMap.hasSearched = true
    search.hasFailed = false
    search.displayLimit = PAGE
  } catch (error) {
    if (isOld()) return
    search.hasFailed = true
    // Without a verdict on the session it may still be good.
    if ((error as ApiErrorShape).status === 401 && !isUnanswered(began)) {
      // The sign-in page would lead whoever still has a token back into the site.
      if (samePerson(token, storedToken())) window.ApiUtils?._handleAuthFailure()
      return
    }
    console.error('Error searching parties:', error)
    window.ToastUtils?.show('Error searching parties. Please try again.', 'error')
  } finally {
    if (!isOld()) partyMap.isLoading = false
  }
}

/** For tests. */
export function resetSearch() {
  latest++
  Object.assign(search, initial())
}
