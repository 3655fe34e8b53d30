/*
 * Asks the browser for its position, puts it into the page's state and searches again if the
 * search view is open. The promise resolves on success, on failure and without browser support
 * alike, so it doesn't tell whether a place was found.
 */
import { searchNearbyParties } from '../search/search.ts'
import { state } from '../state.ts'

/** Milliseconds. */
const PATIENCE = 10_000
/**
 * A position up to five minutes old may be given again instead of being measured anew.
 */
const STILL_GOOD = 5 * 60_000

/** Asks the browser once where it is. Whoever refuses searches without it. */
export function requestBrowserLocation(isLeft: () => boolean): Promise<void> {
  return new Promise(resolve => {
    if (!navigator.geolocation) {
      window.ToastUtils?.show(
        'Location is not supported by your browser. Please enable location services.',
        'error',
      )
      return resolve()
    }
    navigator.geolocation.getCurrentPosition(
      ({ coords: { latitude, longitude } }) => {
        // Comes before the check, so that a caller isn't left waiting when the page is gone.
        resolve()
        if (isLeft()) return
        // Has to be set before the search, which builds its request from it.
        state.userLocation = { latitude, longitude }
        if (state.partyMap.activeView === 'search') void searchNearbyParties()
      },
      ({ message }) => {
        // A timeout or a position that can't be found ends up here too, not only a refusal.
        resolve()
        if (isLeft()) return
        console.warn('Browser geolocation denied:', message)
        window.ToastUtils?.showOnce('Please allow location access for accurate party search results.', 'info')
      },
      { enableHighAccuracy: true, timeout: PATIENCE, maximumAge: STILL_GOOD },
    )
  })
}
