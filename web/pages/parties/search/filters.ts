import { nearby } from '#core/parties/own-parties.ts'
import { state } from '../state.ts'
import { search, searchNearbyParties } from './search.ts'

/** Miles. */
const RADIUS_AFTER_RESET = 50

/** Chooses a vibe or a kind of music, or takes it back. What is shown follows at once. */
export function toggleFilter(label: string) {
  const chosen = search.selectedFilters
  search.selectedFilters = chosen.includes(label)
    ? chosen.filter(other => other !== label)
    : [...chosen, label]
  // What a running search brings doesn't know of it yet.
  if (nearby.value.value || nearby.isLoading.value) void searchNearbyParties()
}

/** The kind of party stays, like the order. What is shown follows with the next search. */
export function resetFilters() {
  search.selectedFilters = []
  search.displayLimit = 12
  Object.assign(state.partyMap.searchFilters, {
    keyword: '',
    noLimit: false,
    radius: RADIUS_AFTER_RESET,
    dateFrom: '',
    dateTo: '',
  })
}
