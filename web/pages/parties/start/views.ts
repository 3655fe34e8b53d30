import { openCreatePartyModal } from '../edit/open.ts'
import { openManageView } from '../hosting/manage.ts'
import { search, searchNearbyParties } from '../search/search.ts'
import { state } from '../state.ts'
import { updateUrlParam, viewOfAddress } from './address.ts'

/** It looks for parties by itself, unless that was done. */
export function openSearchView() {
  state.partyMap.activeView = 'search'
  updateUrlParam('search')
}

/** Looks for what was typed on the landing view. */
export function heroSearch() {
  state.partyMap.searchFilters.keyword = search.heroSearchQuery.trim()
  void searchNearbyParties()
  openSearchView()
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
  // The form is closed, and nobody asked for it.
  if (view === 'create' || view === 'edit') return history.back()
  if (view !== 'search' && view !== 'manage') return showLanding()
  state.partyMap.activeView = view
}
