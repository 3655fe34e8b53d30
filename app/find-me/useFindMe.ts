/*
 * Joins location, search, statuses, person actions and the map into the one object that the screen
 * works with. A first or corrected position sets off a search, the people it finds become pins,
 * and the map draws them. Until there is a map, a cover tells what is going on or asks for the
 * location. The handlers add haptics and open one sheet or another.
 */
import { computed, ref } from 'vue'
import { findMeKeys } from '#core/storage/find-me.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { activeCount } from './filters.ts'
import { shownPerson } from './shown-person.ts'
import { useFindMeMap } from './useFindMeMap.ts'
import { useNearby } from './useNearby.ts'
import { useOwnPlace } from './useOwnPlace.ts'
import { usePersonActions } from './usePersonActions.ts'
import { useStatuses } from './useStatuses.ts'

/** All that the screen knows and does. It ends with the screen. */
export function useFindMe() {
  const { impact, notification } = useHaptics()
  const toast = useToast()
  const statuses = useStatuses()
  const person = usePersonActions()
  // The callback names nearby before it is declared, because useNearby needs ownPosition from
  // here. It must not run during setup.
  const place = useOwnPlace(() => {
    // A failed search leaves this flag as it was, so without the reset the screen could go on
    // asking for a place it has.
    nearby.locationRequired.value = false
    return nearby.search()
  })
  const { ownPosition, locating } = place
  const nearby = useNearby(ownPosition)
  const { nearbyUsers, searching, searchedOnce, hasFailed, locationRequired, filters } = nearby

  const pins = computed(() =>
    nearbyUsers.value.map(user => {
      const shown = shownPerson(user)
      return { person: shown, emoji: statuses.emojiOf(shown.statuses[0]), open: () => person.open(user) }
    }),
  )
  const map = useFindMeMap({
    pins,
    ownPosition,
    isWanted: computed(() => searchedOnce.value && !locationRequired.value),
  })

  /** What stands in the map's place. */
  const cover = computed(() => {
    // Only a search with nobody to show covers the map: with 3 people on it, searching again
    // leaves them in sight.
    if (searching.value && !nearbyUsers.value.length) return 'scanning'
    if (locationRequired.value) return 'location'
    return map.map.value || hasFailed.value ? null : 'scanning'
  })

  // The remembered place has to be there first, as the search sends it along. After a denial,
  // begin() resolves too, and the search goes out without a place.
  void place.begin().then(nearby.search)

  const hintVisible = ref(localStorage.getItem(findMeKeys.hintDismissed) !== '1')
  /** By the help button: by itself, the hint comes with the map. */
  const isHintAsked = ref(false)
  const isStatusesOpen = ref(false)
  const isFilterOpen = ref(false)
  function open(what: typeof isFilterOpen) {
    void impact('light')
    // Otherwise a chat still being opened would take the person away from what they open now.
    person.stayHere()
    what.value = true
  }

  return {
    nearby,
    statuses,
    person,
    map,
    locating,
    showsHint: computed(() => hintVisible.value && (isHintAsked.value || !cover.value)),
    isStatusesOpen,
    isFilterOpen,
    filterCount: computed(() => activeCount(filters.value)),
    found: computed(() => {
      // Null means that the number isn't known, 0 that nobody was found.
      const isKnown = searchedOnce.value && !hasFailed.value && !locationRequired.value
      return isKnown ? nearbyUsers.value.length : null
    }),
    range: computed(() => `${filters.value.distanceMin}–${filters.value.distanceMax} miles`),
    cover,
    showHint() {
      isHintAsked.value = true
      open(hintVisible)
    },
    showStatuses: () => open(isStatusesOpen),
    showFilters: () => open(isFilterOpen),
    closeHint() {
      void impact('light')
      hintVisible.value = isHintAsked.value = false
      localStorage.setItem(findMeKeys.hintDismissed, '1')
    },
    centreMap() {
      void impact('light')
      // False without an own position, but also while there is no map yet.
      if (map.centre()) return
      if (locating.value) toast.show('Getting your location…', 'info')
      else void place.enableLocation()
    },
    enableLocation() {
      void impact('medium')
      void place.enableLocation()
    },
    searchAgain() {
      void impact('light')
      void nearby.search()
    },
    async saveStatuses() {
      void impact('medium')
      const isSaved = await statuses.save()
      void notification(isSaved ? 'success' : 'error')
      // Whoever has chosen more meanwhile isn't done.
      if (!statuses.isUnsaved.value) isStatusesOpen.value = false
    },
  }
}
