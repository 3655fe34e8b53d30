import { computed } from 'vue'
import type { PartiesScreen } from '../usePartiesScreen.ts'
import { favoritesStats, mineStats, nearbyStats, nothingNearby, PARTIES_TABS, trayLabel } from './texts.ts'

/** What the parties screen says of its lists. */
export function useTexts(screen: PartiesScreen) {
  const { tab, nearby, mine, favorites, filters, userLocation, locationUnavailable } = screen

  const found = computed(() => ({
    shown: nearby.shown.value.length,
    all: nearby.sorted.value.length,
    vibe: nearby.activeVibe.value,
    filters: filters.value,
    isLocated: !!userLocation.value,
  }))

  return {
    nothing: computed(() => nothingNearby(found.value)),
    stats: computed(() => {
      const { isAwaited, hasFailed } = tab.value === 'nearby' ? nearby : screen[tab.value]
      // Nobody knows yet how many there are.
      if (isAwaited.value || hasFailed.value)
        return { label: PARTIES_TABS.find(({ value }) => value === tab.value)!.label }
      if (tab.value === 'mine') return mineStats(mine.parties.value)
      return tab.value === 'favorites'
        ? favoritesStats(favorites.parties.value.length)
        : nearbyStats(found.value)
    }),
    /** All but its height: what the tray needs to know. */
    tray: computed(() => {
      if (tab.value === 'nearby') {
        const parties = nearby.shown.value
        return {
          parties,
          label: trayLabel('nearby', parties.length),
          loading: nearby.isAwaited.value,
          error: nearby.hasFailed.value,
          onRetry: nearby.searchNearby,
          emptyTitle: '',
        }
      }
      const isMine = tab.value === 'mine'
      const list = isMine ? mine : favorites
      return {
        parties: list.parties.value,
        label: trayLabel(tab.value, list.parties.value.length),
        loading: list.isAwaited.value,
        error: list.hasFailed.value,
        onRetry: list.load,
        onRefresh: list.load,
        showRole: isMine,
        ...(isMine
          ? {
              emptyTitle: 'No parties yet',
              emptyBody: 'Parties you host or join will show up here.',
              emptyCtaLabel: 'Host a Party',
            }
          : {
              emptyTitle: 'No saved parties',
              emptyBody: 'Tap the heart on any party to save it here.',
              emptyCtaLabel: 'Browse Nearby',
            }),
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
