/*
 * Opens party pages and the editor through the router, for cards as well as for the map, which
 * calls in through a function on `window`. That function lasts as long as the scope that called
 * useVisits.
 */
import { onScopeDispose } from 'vue'
import { useRouter } from 'vue-router'
import type {} from '#core/globals/parties.ts'
import type { Party } from '#core/records/parties.ts'
import { useHaptics } from '../../native/haptics.ts'
import { partyIdOf } from '../party-vibes.ts'

/** Leads to the pages of parties. */
export function useVisits() {
  const router = useRouter()
  const { tap } = useHaptics()

  function visit(id: number, joinStatus?: string | null) {
    void tap()
    void router.push({
      name: 'party-detail',
      params: { partyId: id },
      query: joinStatus ? { joinStatus } : {},
    })
  }

  // Accepts the id as text too, so "12" leads to party 12; a missing id does nothing.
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
    openEditor: () => void router.push('/create-party'),
  }
}
