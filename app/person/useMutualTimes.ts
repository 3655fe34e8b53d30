/*
 * Asks the backend for shared free times and keeps the answer in refs. `find` doesn't look at the
 * person again after waiting, so whoever changes the person has to call `clear`.
 */
import { ref, shallowRef } from 'vue'
import { fetchMutualTimes } from '#core/dates/api.ts'
import type { MutualAvailability } from '#core/records/dates.ts'

/** Times at which both people are free. An answer about somebody who is no longer meant changes nothing. */
export function useMutualTimes(whose: () => string | undefined) {
  const slots = shallowRef<MutualAvailability['slots']>([])
  const isSearching = ref(false)
  const isNothingFound = ref(false)
  let search = 0

  function clear() {
    search++
    slots.value = []
    isSearching.value = isNothingFound.value = false
  }
  async function find() {
    const id = whose()
    if (!id || isSearching.value) return
    clear()
    // Taken after `clear`, which raises the counter itself; taken before, no answer would ever
    // match.
    const mine = search
    isSearching.value = true
    // A failed request ends like an empty answer: nothing found.
    const reply = await fetchMutualTimes(id).catch(() => null)
    if (mine !== search) return
    isSearching.value = false
    slots.value = (reply?.found && reply.slots) || []
    isNothingFound.value = !slots.value.length
  }
  return { slots, isSearching, isNothingFound, find, clear }
}
