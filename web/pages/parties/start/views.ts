import { openCreatePartyModal } from '../edit/open.ts'
import { openManageView } from '../hosting/manage.ts'
import { search, searchNearbyParties } from '../search/search.ts'
import { state } from '../state.ts'
import { updateUrlParam, viewOfAddress } from './address.ts'

const showSearch = () => {
  state.partyMap.activeView = 'search'
  updateUrlParam('search')
}

export function openSearchView() {
  showSearch()
  if (!state.partyMap.hasSearched) void searchNearbyParties()
}

/** Looks for what was typed on the landing view. */
export function heroSearch() {
  state.partyMap.searchFilters.keyword = search.heroSearchQuery.trim()
  showSearch()
  void searchNearbyParties()
}

function showLanding() {
  state.partyMap.activeView = null
  search.heroSearchQuery = ''
}
export function goBackToLanding() {
  showLanding()
  updateUrlParam(null)
}

/** Opens what the address names, once the page has started. */
export function checkUrlParams() {
  const view = viewOfAddress()
  history.replaceState({ partiesView: view }, '', location.href)
  if (view === 'search') openSearchView()
  else if (view === 'manage') openManageView()
  else if (view === 'create') openCreatePartyModal()
}

/** The browser went back or forward. Each view is as it was left; what lies over them stays. */
export function onStep() {
  const view = viewOfAddress()
  // An entry of its own for each time that it opens this way would let nobody past the form.
  if (view === 'create') return openCreatePartyModal({ isStep: true })
  if (view !== 'search' && view !== 'manage') return showLanding()
  state.partyMap.activeView = view
  // After a reload, nothing was ever looked for.
  if (view === 'search' && !search.hasBegun) void searchNearbyParties()
}
