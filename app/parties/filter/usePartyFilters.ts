/*
 * Keeps the search filters in a ref and mirrors them in `localStorage`; each call of
 * `usePartyFilters` restores its own copy, so two callers don't see each other's later changes.
 */
import { computed, shallowRef } from 'vue'
import { partyKeys } from '#core/storage/parties.ts'
import { countFilters, newPartyFilters, type PartySearchFilters, readPartyFilters } from './filters.ts'

function restore() {
  try {
    return readPartyFilters(JSON.parse(localStorage.getItem(partyKeys.filters) ?? 'null'))
  } catch {
    return newPartyFilters()
  }
}

/** What the parties screen searches for. The phone remembers it. */
export function usePartyFilters() {
  const filters = shallowRef(restore())

  return {
    filters,
    activeCount: computed(() => countFilters(filters.value)),
    setFilters(wanted: PartySearchFilters) {
      // Set before storing, so the filters apply even when the storage refuses the write.
      filters.value = wanted
      try {
        localStorage.setItem(partyKeys.filters, JSON.stringify(wanted))
      } catch {}
    },
    clearFilters() {
      filters.value = newPartyFilters()
      try {
        localStorage.removeItem(partyKeys.filters)
      } catch {}
    },
  }
}
