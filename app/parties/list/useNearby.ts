import { computed, type Ref, ref, watch } from 'vue'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useLater } from '#ui/useLater.ts'
import { useToast } from '#ui/useToast.ts'
import { friendlyError, parseRateLimit } from '../../session/useApi.ts'
import { type Centre, type PartySearchFilters, searchOf, sortParties } from '../filter/filters.ts'
import { lookFor, nearby } from '../own-parties.ts'
import { matchesVibeFilter, type PartyVibe, resolvePartyVibe, type VibeFilter } from '../party-vibes.ts'

/** Milliseconds between the answer to a search and the next one. */
const PAUSE = 500

interface Search {
  filters: Readonly<Ref<PartySearchFilters>>
  /** Where the person is, as far as anybody knows. */
  here: () => Centre | null
  /** A search has brought its parties, and it asked something else than the one before. */
  onFound: () => void
}

/** The parties around a place, as the backend finds them. One search at a time. */
export function useNearby({ filters, here, onFound }: Search) {
  const { value: found, error, isLoading } = nearby
  const activeVibe = ref<VibeFilter>('all')
  /** The card that says that there is nothing was waved aside. */
  const isCardClosed = ref(false)
  /** The place that the person has chosen on the map. Later searches stay there. */
  let area: Centre | null = null

  const isLeft = useIsLeft()
  const later = useLater()
  let isBusy = false
  let isWanted = false

  const wanted = () => searchOf(filters.value, filters.value.everywhere ? null : (area ?? here()))

  async function searchNearby(): Promise<void> {
    isWanted = isBusy
    if (isBusy) return
    isBusy = true
    isCardClosed.value = false
    const search = wanted()
    const isFound = await lookFor(search)
    if (isLeft()) return
    later(
      () => {
        isBusy = false
        // The answer may do for whoever has asked meanwhile.
        const isNews = !isFound || JSON.stringify(wanted()) !== JSON.stringify(search)
        if (isWanted && isNews) void searchNearby()
      },
      isFound ? PAUSE : explain(error.value),
    )
  }
  /** Returns the milliseconds to wait before the next search. */
  function explain(failure: unknown): number {
    useToast().show(friendlyError(failure, 'Could not load nearby parties'), 'error')
    const limit = parseRateLimit((failure as ApiErrorShape | null)?.status, failure)
    return limit?.retryAfterSeconds ? limit.retryAfterSeconds * 1000 : PAUSE
  }
  watch(
    () => JSON.stringify(found.value?.search),
    asked => asked && onFound(),
    { flush: 'sync' },
  )

  const parties = computed(() => found.value?.parties ?? [])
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
    isAwaited: computed(() => !found.value && !error.value),
    hasFailed: computed(() => !found.value && !!error.value),
    /** The last search has failed: what shows is from another one. */
    isOld: computed(() => !!found.value && !!error.value && !isLoading.value),
    lastSearchCenter: computed((): Centre | null => {
      const { latitude, longitude } = found.value?.search ?? {}
      return latitude === undefined || longitude === undefined ? null : { lat: latitude, lng: longitude }
    }),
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
