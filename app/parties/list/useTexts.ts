/*
 * Gathers the state of the parties screen into the texts and props that its views need. The
 * current tab picks the source: nearby has its own flags for waiting and failure, while the other
 * two tabs derive theirs from a value that may still be undefined. Everything returned is
 * computed, so it follows the tab, the filters and the lists without being called again.
 */
import { computed } from 'vue'
import type { PartiesScreen } from '../usePartiesScreen.ts'
import { favoritesStats, mineStats, nearbyStats, nothingNearby, PARTIES_TABS, trayLabel } from './texts.ts'

/** What there is to say where somebody has no parties of their own. */
const empty = {
  mine: {
    emptyTitle: 'No parties yet',
    emptyBody: 'Parties you host or join will show up here.',
    emptyCtaLabel: 'Host a Party',
  },
  favorites: {
    emptyTitle: 'No saved parties',
    emptyBody: 'Tap the heart on any party to save it here.',
    emptyCtaLabel: 'Browse Nearby',
  },
}

/** What the parties screen says of its lists. */
export function useTexts(screen: PartiesScreen) {
  const { tab, nearby, own, lists, filters, userLocation, locationUnavailable } = screen

  // `all` is counted before the vibe filter and `shown` after it, as the nearby texts require.
  const found = computed(() => ({
    shown: nearby.shown.value.length,
    all: nearby.sorted.value.length,
    vibe: nearby.activeVibe.value,
    filters: filters.value,
    isLocated: !!userLocation.value,
  }))
  // Brings both kinds of source into one shape. Nearby gets no onRefresh; the other tabs use the
  // same read for retry and refresh.
  const list = computed(() => {
    if (tab.value === 'nearby')
      return { loading: nearby.isAwaited.value, error: nearby.hasFailed.value, onRetry: nearby.searchNearby }
    const { value, error, read } = own[tab.value]
    // An error counts only while there is no value: when a later read fails, the list that is
    // already there stays in view.
    const isUnknown = value.value === undefined
    return {
      loading: isUnknown && !error.value,
      error: isUnknown && !!error.value,
      onRetry: read,
      onRefresh: read,
    }
  })

  return {
    nothing: computed(() => nothingNearby(found.value)),
    stats: computed(() => {
      // Nobody knows yet how many there are.
      if (list.value.loading || list.value.error)
        return { label: PARTIES_TABS.find(({ value }) => value === tab.value)!.label }
      if (tab.value === 'mine') return mineStats(lists.mine.value)
      if (tab.value === 'favorites') return favoritesStats(lists.favorites.value.length)
      const { label, sub } = nearbyStats(found.value)
      // What is asked for now isn't what shows.
      return nearby.isOld.value ? { label } : { label, sub }
    }),
    /** All but its height: what the tray needs to know. */
    tray: computed(() => {
      // Nearby hands over what is left after the vibe filter, so the tray's label counts the same
      // cards that it lists.
      const parties = tab.value === 'nearby' ? nearby.shown.value : lists[tab.value].value
      return {
        ...list.value,
        parties,
        label: trayLabel(tab.value, parties.length),
        ...(tab.value === 'nearby' ? { emptyTitle: '' } : empty[tab.value]),
      }
    }),
    showsLocationOff: computed(
      () =>
        tab.value === 'nearby' &&
        locationUnavailable.value &&
        !userLocation.value &&
        !filters.value.everywhere,
    ),
  }
}
