import { onScopeDispose, type Ref } from 'vue'
import { useRouter } from 'vue-router'
import type {} from '#core/globals/parties.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { Party } from '#core/records/parties.ts'
import { useHaptics } from '../../native/haptics.ts'
import { fetchParty } from '../page/api.ts'
import { partyIdOf } from '../party-vibes.ts'
import type { PartyList } from './useOwnParties.ts'

/** What the caller is to a party, under both names that cards know. */
const relationIn = ({ is_host, is_approved_guest, user_request_status = null }: Party) => ({
  is_host,
  is_approved_guest,
  user_request_status,
  join_request_status: user_request_status,
})

/** Leads to the pages of parties, and notices what has become of them there. */
export function useVisits(lists: Ref<readonly Party[]>[], own: Record<string, Pick<PartyList, 'expire'>>) {
  const router = useRouter()
  const { tap } = useHaptics()
  /** The party whose page was opened from here; 0 for the one that is being made. */
  let visited: number | undefined

  function visit(id: number, joinStatus?: string | null) {
    void tap()
    visited = id
    void router.push({
      name: 'party-detail',
      params: { partyId: id },
      query: joinStatus ? { joinStatus } : {},
    })
  }

  const viewFromMap = (id: number | string | undefined) => {
    if (id) visit(Number(id))
  }
  window.__partyMapViewParty = viewFromMap
  onScopeDispose(() => {
    // The next person's screen may have put its own there already.
    if (window.__partyMapViewParty === viewFromMap) delete window.__partyMapViewParty
  })

  return {
    openParty(party: Party) {
      const id = partyIdOf(party)
      if (id) visit(id, party.join_request_status)
    },
    openEditor() {
      visited = 0
      void router.push('/create-party')
    },
    /** Somebody may have joined, left or saved the party on its page. */
    async lookAgain() {
      const id = visited
      visited = undefined
      if (id === undefined) return
      for (const list of Object.values(own)) list.expire()
      if (!id) return
      const found = await fetchParty(id).catch((error: ApiErrorShape) => error.status === 404 && 'gone')
      if (!found) return
      for (const list of lists)
        list.value =
          found === 'gone'
            ? list.value.filter(one => partyIdOf(one) !== id)
            : list.value.map(one => (partyIdOf(one) === id ? { ...one, ...relationIn(found) } : one))
    },
  }
}
