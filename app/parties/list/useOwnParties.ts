import { computed, type Ref, ref, shallowRef } from 'vue'
import { startOf } from '#core/parties/timing.ts'
import type { Party } from '#core/records/parties.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { fetchFavorites, fetchMyParties } from '../api.ts'

type PartyRole = 'host' | 'going'
/** A party of the person's own, with what they are there. */
export type OwnParty = Party & { _role: PartyRole }

/** What comes next is first; then what is past, the latest first. */
export function orderOwn(parties: readonly OwnParty[], now: number): OwnParty[] {
  const at = (party: Party) => startOf(party)?.getTime() ?? 0
  const upcoming = parties.filter(party => at(party) >= now).sort((one, other) => at(one) - at(other))
  const past = parties.filter(party => at(party) < now).sort((one, other) => at(other) - at(one))
  return [...upcoming, ...past]
}

/** A list that is read as a whole. Only the newest question's answer counts. */
function useList<One extends Party>(read: () => Promise<One[]>) {
  const parties = shallowRef<readonly One[]>([]) as Ref<readonly One[]>
  const isLoading = ref(false)
  const hasFailed = ref(false)
  const hasLoaded = ref(false)
  const isLeft = useIsLeft()
  let questions = 0
  let readAt = 0

  async function load(): Promise<void> {
    const question = ++questions
    isLoading.value = true
    hasFailed.value = false
    const found = await read().catch(() => undefined)
    if (question !== questions || isLeft()) return
    parties.value = found ?? []
    hasFailed.value = !found
    hasLoaded.value ||= !!found
    readAt = found ? Date.now() : 0
    isLoading.value = false
  }
  return {
    parties,
    hasFailed,
    /** There is nothing to show yet. What is shown stays while it is read anew. */
    isAwaited: computed(
      () => !parties.value.length && (isLoading.value || !(hasFailed.value || hasLoaded.value)),
    ),
    load,
    age: () => Date.now() - readAt,
    isExpired: () => !readAt,
    /** Something has happened that the list doesn't know yet. */
    expire() {
      readAt = 0
    },
  }
}
export type PartyList = ReturnType<typeof useList<Party>>

/** The parties that somebody hosts or goes to, and those that they have saved. */
export const useOwnParties = () => ({
  mine: useList<OwnParty>(async () => {
    const { hosted, joined } = await fetchMyParties()
    const withRole = (_role: PartyRole) => (party: Party) => ({ ...party, _role })
    return orderOwn([...hosted.map(withRole('host')), ...joined.map(withRole('going'))], Date.now())
  }),
  favorites: useList<Party>(fetchFavorites),
})
