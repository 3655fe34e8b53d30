import { shallowReactive } from 'vue'
import type { Coordinates } from '#core/discovery/filters.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import type { DiscoveryCardProfile } from './search/card.ts'

export type Mode = 'explore' | 'findme'
export type BulkDialog = 'bulk-messaging' | 'bulk-schedule'

const initial = () => ({
  /** The page is still starting. */
  loading: true,
  currentMode: 'explore' as Mode,
  /** Who looks around here. */
  currentUser: null as Readonly<OwnProfile> | null,
  /** Where the browser is, once it has said so. */
  position: null as Coordinates | null,
  /** Whom the search has brought, in its order: see `search/search.ts`. */
  searchResults: [] as readonly DiscoveryCardProfile[],
  /** How many it could bring, without those passed since. */
  totalCount: 0,
  /** The person of the profile modal: the card's own record. */
  selectedProfile: null as DiscoveryCardProfile | null,
  /** The open one of the two dialogs that address many. */
  bulkDialog: null as BulkDialog | null,
  /** The filters lie over the page, where there is no room for them at its side. */
  showMobileFilters: false,
})

/** What several features of the page share. A card's record is reactive itself: what is known of it changes in place. */
export const state = shallowReactive(initial())

/** Ids of the cards that the person has liked. */
export const modalLikedIds = shallowReactive(new Set<string>())

/** For tests. */
export function resetState() {
  Object.assign(state, initial())
  modalLikedIds.clear()
}
