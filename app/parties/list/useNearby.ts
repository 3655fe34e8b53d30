import { computed, type Ref, ref, shallowRef } from 'vue'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { NearbyRequest, Party } from '#core/records/parties.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useLater } from '#ui/useLater.ts'
import { useToast } from '#ui/useToast.ts'
import { friendlyError, parseRateLimit } from '../../session/useApi.ts'
import { fetchNearby } from '../api.ts'
import { type Centre, type PartySearchFilters, searchOf, sortParties } from '../filter/filters.ts'
import { matchesVibeFilter, type PartyVibe, resolvePartyVibe, type VibeFilter } from '../party-vibes.ts'

/** Milliseconds between the answer to a search and the next one. */
const PAUSE = 500

interface Search {
  filters: Readonly<Ref<PartySearchFilters>>
  /** Where the person is, as far as anybody knows. */
  here: () => Centre | null
  /** A search has brought its parties. `isNew`: it asked something else than the one before. */
  onFound: (isNew: boolean) => void
}

/** The parties around a place, as the backend finds them. One search at a time. */
export function useNearby({ filters, here, onFound }: Search) {
  const parties = shallowRef<readonly Party[]>([])
  const activeVibe = ref<VibeFilter>('all')
  const hasLoaded = ref(false)
  /** The card that says that there is nothing was waved aside. */
  const isCardClosed = ref(false)
  const hasFailed = ref(false)
  const isAsking = ref(false)
  const lastSearchCenter = shallowRef<Centre | null>(null)
  /** The place that the person has chosen on the map. Later searches stay there. */
  let area: Centre | null = null

  const isLeft = useIsLeft()
  const later = useLater()
  let isBusy = false
  let isWanted = false
  let readAt = 0
  /** What the search under way asks, and what the last one that was answered has asked. */
  let asking = ''
  let answered = ''

  const centre = () => (filters.value.everywhere ? null : (area ?? here()))

  async function searchNearby(): Promise<void> {
    const from = centre()
    const search = searchOf(filters.value, from)
    const question = JSON.stringify(search)
    if (isBusy) {
      // Without a place, the answer on its way will do, unless the filters have changed since.
      isWanted ||= !!(area ?? here()) || question !== asking
      return
    }
    isBusy = true
    isCardClosed.value = false
    asking = question
    isAsking.value = true
    const pause = await ask(search, from)
    isAsking.value = false
    later(() => {
      isBusy = false
      if (!isWanted) return
      isWanted = false
      void searchNearby()
    }, pause)
  }

  /** Returns the milliseconds to wait before the next search. */
  async function ask(search: NearbyRequest, from: Centre | null): Promise<number> {
    try {
      const found = await fetchNearby(search)
      if (isLeft()) return PAUSE
      parties.value = found
      lastSearchCenter.value = from
      readAt = Date.now()
      hasLoaded.value = true
      hasFailed.value = false
      const isNew = asking !== answered
      answered = asking
      onFound(isNew)
    } catch (error) {
      if (isLeft()) return PAUSE
      hasFailed.value = true
      useToast().show(friendlyError(error, 'Could not load nearby parties'), 'error')
      const limit = parseRateLimit((error as ApiErrorShape | null)?.status, error)
      if (limit?.retryAfterSeconds) return limit.retryAfterSeconds * 1000
    }
    return PAUSE
  }

  const sorted = computed(() => sortParties(parties.value, filters.value.sort_by))
  const counts = computed(() => {
    const found: Partial<Record<PartyVibe, number>> = {}
    for (const party of sorted.value) {
      const vibe = resolvePartyVibe(party)
      if (vibe) found[vibe] = (found[vibe] ?? 0) + 1
    }
    return found
  })

  return {
    parties,
    sorted,
    shown: computed(() =>
      activeVibe.value === 'all'
        ? sorted.value
        : sorted.value.filter(party => matchesVibeFilter(party, activeVibe.value)),
    ),
    counts,
    activeVibe,
    isCardClosed,
    /** No search has brought anything yet: one is still to come, or it has failed. */
    isAwaited: computed(() => !hasLoaded.value && (isAsking.value || !hasFailed.value)),
    hasFailed: computed(() => !hasLoaded.value && !isAsking.value && hasFailed.value),
    age: () => Date.now() - readAt,
    /** Something has happened that the last search doesn't know yet. */
    expire() {
      readAt = 0
    },
    lastSearchCenter,
    searchNearby,
    searchAround(chosen: Centre) {
      area = chosen
      return searchNearby()
    },
    /** Where the person is counts again. */
    forgetArea() {
      area = null
    },
  }
}
export type Nearby = ReturnType<typeof useNearby>
