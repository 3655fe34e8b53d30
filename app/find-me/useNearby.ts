import { computed, type Ref, ref, shallowRef } from 'vue'
import { asksForPlace, fetchPeople } from '#core/find-me/api.ts'
import type { FindMeUser } from '#core/records/find-me.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useTimer } from '#ui/useTimer.ts'
import type { GeoPosition } from '../location/position.ts'
import { isBlocked } from '../person/blocks.ts'
import { useReconnect } from '../realtime/on-reconnect.ts'
import { newFilters, searchQuery } from './filters.ts'

/** Milliseconds that a search waits for the next change. */
const PATIENCE = 350
/** Milliseconds after which people may have moved on, or no longer want to be found. */
const FRESH = 300_000

/** The people around, as the filters want them. */
export function useNearby(ownPosition: Readonly<Ref<GeoPosition | null>>) {
  const filters = ref(newFilters())
  const found = shallowRef<readonly FindMeUser[]>([])
  const nearbyUsers = computed(() => found.value.filter(user => !isBlocked(user.profile_secure_id)))
  const searching = ref(true)
  const searchedOnce = ref(false)
  /** Nobody knows who is around: that isn't the same as nobody. */
  const hasFailed = ref(false)
  /** The backend can't tell who is near without knowing near to what. */
  const locationRequired = ref(false)

  const isLeft = useIsLeft()
  let searchSeq = 0
  const wanted = () => JSON.stringify(filters.value)
  /** The filters that the newest search went out with. */
  let asked = ''
  let foundAt = 0

  async function search(): Promise<void> {
    // A search tells where the person is.
    if (isLeft()) return
    const mine = ++searchSeq
    searching.value = true
    asked = wanted()
    let users: FindMeUser[] | undefined
    let needsPlace = false
    try {
      users = await fetchPeople(searchQuery(filters.value, ownPosition.value))
    } catch (error) {
      needsPlace = asksForPlace(error)
      if (!needsPlace) console.warn('[FindMe] search failed:', error)
    }
    if (mine !== searchSeq) return
    found.value = users ?? []
    foundAt = Date.now()
    hasFailed.value = !users && !needsPlace
    if (!hasFailed.value) locationRequired.value = needsPlace
    searching.value = false
    searchedOnce.value = true
  }
  const { start: searchSoon } = useTimer(search, PATIENCE)
  // The phone cuts the connection behind another app: whoever comes back after a while isn't shown who was here then.
  // Back there, a connection may stand for a moment, too, and nobody looks.
  const isOld = () => hasFailed.value || Date.now() - foundAt > FRESH
  useReconnect(() => !document.hidden && isOld() && search())

  return {
    filters,
    nearbyUsers,
    searching,
    searchedOnce,
    hasFailed,
    locationRequired,
    search,
    searchSoon,
    /** For whoever leaves the filters: none of them may look chosen without having been asked for. */
    searchWhenChanged() {
      if (wanted() !== asked) searchSoon()
    },
    resetFilters() {
      filters.value = newFilters()
      searchSoon()
    },
  }
}
export type Nearby = ReturnType<typeof useNearby>
