import { computed, ref, shallowRef } from 'vue'
import { searchPeople } from '#core/discovery/api.ts'
import { type Coordinates, newFilters, searchRequest } from '#core/discovery/filters.ts'
import type { DiscoverySearchRequest, DiscoveryUserCard } from '#core/records/discovery.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { isBlocked } from '../person/blocks.ts'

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
  const answer = shallowRef(nobody)
  /** Without those who were blocked since. */
  const found = computed<Found>(() => {
    const { ask, people, count } = answer.value
    const others = people.filter(person => !isBlocked(person.profile_secure_id))
    return { ask, people: others, count: count - people.length + others.length }
  })
  const hasSearched = ref(false)
  const isLoading = ref(false)
  /** Nobody knows who is there: that isn't the same as nobody. */
  const hasFailed = ref(false)
  const rows = ref(ROWS)
  /** Secure id of whose profile was opened last. */
  const opened = ref<string>()
  const shown = computed(() => found.value.people.slice(0, rows.value))
  const hasMore = computed(() => rows.value < found.value.people.length)

  /** Counts the searches: only the last one's answer is shown. */
  let asking = 0
  async function run(ask: DiscoverySearchRequest) {
    const mine = ++asking
    isLoading.value = true
    hasFailed.value = false
    hasSearched.value = true
    rows.value = ROWS
    opened.value = undefined
    void useHaptics().tap()
    let next: Found = { ask, people: [], count: 0 }
    try {
      const reply = await searchPeople(ask)
      const people = (Array.isArray(reply) ? reply : reply?.users) ?? []
      next = { ask, people, count: reply?.total_count || people.length }
    } catch {
      if (mine !== asking) return
      hasFailed.value = true
      useToast().show('Search failed', 'error')
    }
    if (mine !== asking) return
    answer.value = next
    isLoading.value = false
  }

  return {
    filters,
    position,
    found,
    hasSearched,
    isLoading,
    hasFailed,
    opened,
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
