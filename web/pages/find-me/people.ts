/*
 * Searches for people and passes the outcome on to the cards, the status counts and the map. A
 * search reads the filters, interests and position at the moment it starts, so callers change
 * those first and then ask for a search. Changes that come in quick succession go through the
 * debounced entry, while retries search at once. The result is written to the shared state before
 * anything is drawn, because the renderers read it from there.
 */
import { asksForPlace, fetchPeople } from '#core/find-me/api.ts'
import { findMeQuery } from '#core/find-me/filters.ts'
import { interests } from '#core/find-me/own-statuses.ts'
import { element, icon } from '#web/frame/dom.ts'
import { renderGrid, showSkeletonCards } from './grid.ts'
import { renderMapMarkers } from './map.ts'
import { byId, filters, state } from './state.ts'
import { updateStatusCounts } from './statuses.ts'

/** Milliseconds that a search waits for the next change. */
const PATIENCE = 300

/**
 * Number of the newest search. A search remembers its own number and compares it after waiting.
 */
let searches = 0
let timer: ReturnType<typeof setTimeout> | undefined

function searchAgain() {
  byId('emptyState')!.classList.remove('visible')
  showSkeletonCards()
  void loadUsers()
}
const searchFromHere = () =>
  navigator.geolocation.getCurrentPosition(
    ({ coords: { latitude, longitude } }) => {
      // The position has to be stored before searching, as the query takes it from the state.
      state.position = { latitude, longitude }
      searchAgain()
    },
    () => window.ToastUtils?.showOnce('Allow this site to use your location in your browser.', 'warning'),
  )

/** Instead of placeholders that nothing would ever take the place of. */
function showFailure(error: unknown) {
  const isPlaceMissing = asksForPlace(error)
  const empty = byId('emptyState')!
  const again = element('button', 'findme-quiet', isPlaceMissing ? 'Use my location' : 'Try again')
  again.type = 'button'
  again.addEventListener('click', isPlaceMissing ? searchFromHere : searchAgain)
  renderGrid()
  empty.replaceChildren(
    icon(isPlaceMissing ? 'location_off' : 'cloud_off'),
    element(
      'p',
      '',
      isPlaceMissing ? 'Say where you are to see who is near.' : 'These people could not be loaded.',
    ),
    again,
  )
  empty.classList.add('visible')
}

/** Searches from what the filters say now. Only the newest search counts. */
export async function loadUsers() {
  const search = ++searches
  // A search that is still waiting would only repeat this one, which already reads the current
  // filters.
  clearTimeout(timer)
  try {
    const users = await fetchPeople(
      findMeQuery({ filters, statuses: interests.value, position: state.position, tellDistance: true }),
    )
    // If search 2 answers after search 3 has started, 2 is not 3 and its people are dropped.
    if (search !== searches) return
    state.allUsers = users
  } catch (error) {
    // A late failure must not wipe out what a newer search shows or will show.
    if (search !== searches) return
    console.warn('[FindMe] Failed to load users:', error)
    // Those who are shown answer to other filters.
    state.allUsers = []
    // The list is emptied first, because this draws the grid from it and so clears the
    // placeholders.
    showFailure(error)
    if (state.currentView === 'map') renderMapMarkers()
    return
  }
  renderGrid()
  updateStatusCounts()
  const empty = byId('emptyState')!
  const isEmpty = !state.allUsers.length
  empty.classList.toggle('visible', isEmpty)
  // Setting the text also removes the icon and button that an earlier failure may have left here.
  empty.textContent = isEmpty ? 'Nobody fits these filters. Try fewer of them.' : ''
  if (state.currentView === 'map') renderMapMarkers()
}

export function debouncedLoadUsers() {
  clearTimeout(timer)
  timer = setTimeout(loadUsers, PATIENCE)
}
