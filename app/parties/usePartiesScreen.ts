import { computed, ref, shallowRef } from 'vue'
import type { GatedFeature } from '#core/records/gates.ts'
import { useScreenInFront } from '#ui/screen.ts'
import { useHaptics } from '../native/haptics.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import type { PartySearchFilters } from './filter/filters.ts'
import { usePartyFilters } from './filter/usePartyFilters.ts'
import type { PartiesTab } from './list/texts.ts'
import { useJoining } from './list/useJoining.ts'
import { useNearby } from './list/useNearby.ts'
import { useOwnParties } from './list/useOwnParties.ts'
import { useVisits } from './list/useVisits.ts'
import { type PartiesPosition, usePartiesLocation } from './location/usePartiesLocation.ts'
import { usePartyMap } from './map/usePartyMap.ts'
import type { VibeFilter } from './party-vibes.ts'
import { usePartiesLife } from './usePartiesLife.ts'

/** The zoom for somebody who asks where they are. */
const HERE = 15

/** All that the parties screen knows and does. `covered`: pixels of the map that lie under its bars. */
export function usePartiesScreen(covered: () => number) {
  const { tap, impact, selection } = useHaptics()
  const gates = useFeatureGates()

  const tab = ref<PartiesTab>('nearby')
  const isFilterOpen = ref(false)
  const gateFeature = ref<GatedFeature | null>(null)
  const showSearchAreaButton = ref(false)
  const userLocation = shallowRef<PartiesPosition | null>(null)

  const { filters, activeCount, setFilters, clearFilters } = usePartyFilters()
  const nearby = useNearby({
    filters,
    here: () => userLocation.value,
    onFound(isNew) {
      showSearchAreaButton.value = false
      // They may be anywhere. A position that was found meanwhile has moved the map already.
      const isAnywhere = filters.value.everywhere || !userLocation.value
      if (isNew && isAnywhere && tab.value === 'nearby' && !nearby.lastSearchCenter.value)
        map.fitBoundsToParties()
    },
  })
  const own = useOwnParties()
  const listOf = (name: PartiesTab) => (name === 'nearby' ? nearby : own[name])
  const lists = [nearby.parties, own.mine.parties, own.favorites.parties]

  const map = usePartyMap({
    parties: computed(() => listOf(tab.value).parties.value),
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
  const { openParty, openEditor, lookAgain } = useVisits(lists, own)
  usePartiesLife({
    isShown,
    tab,
    nearby,
    own,
    map,
    location,
    onReturn: lookAgain,
    onLeave() {
      isFilterOpen.value = false
    },
  })
  const { requestJoin } = useJoining({ lists, gateFeature, refresh: nearby.searchNearby })

  /** Where the map stood on "Nearby": somebody's own parties may lie anywhere. */
  let leaveOwn = () => {}
  async function switchTab(wanted: PartiesTab) {
    if (wanted === tab.value) return
    if (tab.value === 'nearby') leaveOwn = map.keepView()
    tab.value = wanted
    if (wanted === 'nearby') return leaveOwn()
    const list = own[wanted]
    if (list.isExpired() || (wanted === 'favorites' && !list.parties.value.length)) await list.load()
    if (tab.value === wanted) map.frameTabParties()
  }

  function selectVibe(vibe: VibeFilter) {
    const isActive = vibe === nearby.activeVibe.value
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
    ...own,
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
