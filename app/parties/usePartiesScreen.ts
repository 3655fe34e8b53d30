/*
 * Wires the state and actions of the parties screen together: one list per tab, a map that shows
 * the list of the current tab, the person's position, the filters and the feature gates. `open`
 * runs once by itself: it waits for sign-in, then starts the position watch, the search and the
 * map. From then on the watcher on `isShown` stops the position watch when the screen is hidden
 * and takes it up again on return. The returned actions change shared refs, and the map and lists
 * follow from those.
 */
import { computed, nextTick, ref, shallowRef, watch } from 'vue'
import { useRouter } from 'vue-router'
import { inOrder } from '#core/parties/timing.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import type { Party } from '#core/records/parties.ts'
import { useScreenInFront } from '#ui/screen.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useHaptics } from '../native/haptics.ts'
import { useProfile } from '../session/useProfile.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import type { PartySearchFilters } from './filter/filters.ts'
import { usePartyFilters } from './filter/usePartyFilters.ts'
import type { PartiesTab } from './list/texts.ts'
import { useNearby } from './list/useNearby.ts'
import { useVisits } from './list/useVisits.ts'
import { type PartiesPosition, usePartiesLocation } from './location/usePartiesLocation.ts'
import { usePartyMap } from './map/usePartyMap.ts'
import { favorites, nearby as found, mine } from './own-parties.ts'
import { useJoining } from './page/useJoining.ts'
import { partyIdOf, type VibeFilter } from './party-vibes.ts'

/** The zoom for somebody who asks where they are. */
const HERE = 15

/** All that the parties screen knows and does. `covered`: pixels of the map that lie under its bars. */
export function usePartiesScreen(covered: () => number) {
  const router = useRouter()
  const { tap, impact, selection } = useHaptics()
  const gates = useFeatureGates()
  const gateFeature = ref<GatedFeature | null>(null)
  const { join } = useJoining(gateFeature)
  const { openParty, openEditor } = useVisits()

  const tab = ref<PartiesTab>('nearby')
  const isFilterOpen = ref(false)
  const showSearchAreaButton = ref(false)
  // Shallow, so a new position has to replace the whole object: a change inside it updates
  // nothing.
  const userLocation = shallowRef<PartiesPosition | null>(null)

  const { filters, activeCount, setFilters, clearFilters } = usePartyFilters()
  const nearby = useNearby({
    filters,
    here: () => userLocation.value,
    // Must not run before `useNearby` has returned: `nearby` is read below, and reading a `const`
    // that is still being set throws.
    onFound() {
      showSearchAreaButton.value = false
      // They may be anywhere. A position that was found meanwhile has moved the map already.
      const isAnywhere = filters.value.everywhere || !userLocation.value
      // The map is fitted only on "Nearby" and only when no searched centre is set; otherwise the
      // view stays where it is.
      if (isAnywhere && tab.value === 'nearby' && !nearby.lastSearchCenter.value) map.fitBoundsToParties()
    },
  })
  const own = { mine, favorites }
  const lists = {
    nearby: nearby.parties,
    mine: computed(() => inOrder([...(mine.value.value?.hosted ?? []), ...(mine.value.value?.joined ?? [])])),
    favorites: computed(() => favorites.value.value ?? []),
  }

  // Has to stand between the other two: it takes `lastSearchCenter` from `nearby`, and `location`
  // below takes `mapInteracted` from it.
  const map = usePartyMap({
    parties: computed(() => lists[tab.value].value),
    userLocation,
    lastSearchCenter: nearby.lastSearchCenter,
    showSearchAreaButton,
    activeVibeFilter: nearby.activeVibe,
    haptics: { selection },
    covered,
  })
  const isShown = useScreenInFront()
  const location = usePartiesLocation(userLocation, {
    isShown,
    mapInteracted: map.mapInteracted,
    goThere() {
      nearby.forgetArea()
      map.onLocationAcquired(nearby.searchNearby)
    },
    showHere() {
      nearby.forgetArea()
      return map.centreOnUser(true, HERE)
    },
  })

  const isLeft = useIsLeft()
  const isOpened = ref(false)
  async function open() {
    await useProfile().ensureAuth()
    // The screen may have been left while sign-in was awaited, and then nothing is started.
    if (isLeft()) return
    void gates.refresh()
    location.takeRemembered()
    // Hidden by now, the screen gets its position watch from the watcher below instead, as
    // `isOpened` is true when it comes back.
    if (isShown.value) void location.startLocationWatch()
    void nearby.searchNearby()
    void map.initMap()
    // Set without waiting for the search or the map, so a return during either is already handled
    // by the watcher.
    isOpened.value = true
  }
  void open()
  useCurrent([mine, favorites, found], isOpened)
  watch(isShown, shown => {
    if (!shown) {
      isFilterOpen.value = false
      location.stopLocationWatch()
    } else if (isOpened.value) {
      void location.startLocationWatch()
      void gates.refresh(true)
      // Vue runs this watcher before it updates the page, so the map waits for the next tick.
      void nextTick(map.revealMap)
    }
  })

  async function requestJoin(party: Party) {
    const id = partyIdOf(party)
    if (!id) return
    // The entry gift is paid there.
    if (party.required_gift_item) void router.push(`/party/${id}`)
    else await join(id)
  }

  /** Where the map stood on "Nearby": somebody's own parties may lie anywhere. */
  let leaveOwn = () => {}
  async function switchTab(wanted: PartiesTab) {
    if (wanted === tab.value) return
    // Kept only on the way out of "Nearby": going on from "mine" to "favorites" leaves the first
    // view in place for the way back.
    if (tab.value === 'nearby') leaveOwn = map.keepView()
    tab.value = wanted
    if (wanted === 'nearby') return leaveOwn()
    await own[wanted].refresh()
    // Another tab may have been chosen during the refresh, and its view must not be moved.
    if (tab.value === wanted) map.frameTabParties()
  }

  function selectVibe(vibe: VibeFilter) {
    const isActive = vibe === nearby.activeVibe.value
    // A vibe without parties can't be chosen, but an active one can still be switched off when its
    // count has dropped to 0.
    if (vibe !== 'all' && !isActive && !nearby.counts.value[vibe]) return
    void selection()
    nearby.activeVibe.value = isActive ? 'all' : vibe
    nearby.isCardClosed.value = false
  }
  function applyFilters(wanted: PartySearchFilters) {
    setFilters(wanted)
    isFilterOpen.value = false
    void nearby.searchNearby()
  }
  function resetFilters() {
    clearFilters()
    nearby.activeVibe.value = 'all'
    isFilterOpen.value = false
    void nearby.searchNearby()
  }
  function searchThisArea() {
    void tap()
    const centre = map.mapCentre()
    if (centre) void nearby.searchAround(centre)
  }
  function hostParty() {
    void impact('medium')
    // Until the gates are loaded the editor opens; the gate shows only when they are loaded and
    // say no.
    if (gates.loaded.value && !gates.canHostParty.value) gateFeature.value = 'host_party'
    else openEditor()
  }

  return {
    tab,
    isFilterOpen,
    gateFeature,
    showSearchAreaButton,
    userLocation,
    filters,
    activeCount,
    nearby,
    own,
    lists,
    map,
    ...location,
    switchTab,
    selectVibe,
    applyFilters,
    resetFilters,
    searchThisArea,
    hostParty,
    openParty,
    requestJoin,
  }
}
export type PartiesScreen = ReturnType<typeof usePartiesScreen>
