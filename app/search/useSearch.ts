import { computed, ref, shallowRef } from 'vue'
import { type Coordinates, newFilters, searchRequest } from '#core/discovery/filters.ts'
import type { DiscoverySearchRequest, DiscoveryUserCard } from '#core/records/discovery.ts'
import { useToast } from '#ui/useToast.ts'
import { searchPeople } from '../explorer/api.ts'
import { useHaptics } from '../native/haptics.ts'

/** Rows drawn at first, and those added as their end comes near. */
const ROWS = 20

/** People and the question that found them: whatever is sent to these people asks the same. */
export interface Found {
  ask: DiscoverySearchRequest
  people: DiscoveryUserCard[]
  count: number
}
const nobody: Found = { ask: {}, people: [], count: 0 }

/** One search at a time, all of whose people come at once. */
export function useSearch() {
  const filters = ref(newFilters())
  const position = shallowRef<Coordinates | null>(null)
  const found = shallowRef(nobody)
  const hasSearched = ref(false)
  const isLoading = ref(false)
  const rows = ref(ROWS)
  const shown = computed(() => found.value.people.slice(0, rows.value))
  const hasMore = computed(() => rows.value < found.value.people.length)

  /** Counts the searches: only the last one's answer is shown. */
  let asking = 0
  async function run(ask: DiscoverySearchRequest) {
    const mine = ++asking
    isLoading.value = true
    hasSearched.value = true
    rows.value = ROWS
    void useHaptics().tap()
    let answer = nobody
    try {
      const reply = await searchPeople(ask)
      const people = (Array.isArray(reply) ? reply : reply?.users) ?? []
      answer = { ask, people, count: reply?.total_count || people.length }
    } catch {
      if (mine === asking) useToast().show('Search failed', 'error')
    }
    if (mine !== asking) return
    found.value = answer
    isLoading.value = false
  }

  return {
    filters,
    position,
    found,
    hasSearched,
    isLoading,
    shown,
    hasMore,
    search: () => run(searchRequest(filters.value, position.value)),
    /** Asks for the same people again, whatever the filters say by now. A search under way is newer than those. */
    repeat: () => isLoading.value || run(found.value.ask),
    showMore: () => {
      rows.value += ROWS
    },
  }
}
