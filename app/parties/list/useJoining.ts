import type { Ref } from 'vue'
import { useRouter } from 'vue-router'
import { isUnclear, UNCLEAR } from '#core/errors/unclear.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import type { Party, PartyRequestStatus } from '#core/records/parties.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { friendlyError } from '../../session/useApi.ts'
import { refusedGate, useFeatureGates } from '../../trust/useFeatureGates.ts'
import { askToJoin } from '../page/api.ts'
import { partyIdOf } from '../party-vibes.ts'

interface Joining {
  /** Every list that may show the party. */
  lists: Ref<readonly Party[]>[]
  /** The feature whose closed gate is explained. */
  gateFeature: Ref<GatedFeature | null>
  /** Has the lists read anew. */
  refresh: () => unknown
}

/** Asking to join a party, right from its card. */
export function useJoining({ lists, gateFeature, refresh }: Joining) {
  const router = useRouter()
  const { impact, notification } = useHaptics()
  const gates = useFeatureGates()
  const toast = useToast()
  const isLeft = useIsLeft()
  const underWay = new Set<number>()

  /** Shows on the party's cards how the request stands. Returns what takes that back, unless newer lists have come. */
  function show(id: number, status: PartyRequestStatus): () => void {
    const before = new Map<Party, Party>()
    for (const list of lists)
      list.value = list.value.map(party => {
        if (partyIdOf(party) !== id) return party
        const changed = { ...party, user_request_status: status }
        before.set(changed, party)
        return changed
      })
    return () => {
      for (const list of lists) list.value = list.value.map(party => before.get(party) ?? party)
    }
  }

  async function requestJoin(party: Party): Promise<void> {
    const id = partyIdOf(party)
    if (!id || underWay.has(id)) return
    if (party.required_gift_item) {
      void impact('light')
      // The entry gift is paid there.
      void router.push(`/party/${id}`)
      return
    }
    if (gates.loaded.value && !gates.canJoinParty.value) {
      gateFeature.value = 'join_party'
      return
    }
    underWay.add(id)
    const takeBack = show(id, 'pending')
    void impact('light')
    try {
      const { status } = await askToJoin(id)
      if (isLeft()) return
      if (status) show(id, status)
      void notification('success')
      toast.show('Join request sent!', 'success')
      void refresh()
    } catch (error) {
      if (!isLeft()) explain(error, takeBack)
    } finally {
      underWay.delete(id)
    }
  }

  function explain(error: unknown, takeBack: () => void) {
    if (isUnclear(error)) {
      // The card goes on saying "Pending" until the lists know better: a second request would be one too many.
      toast.show(UNCLEAR, 'warning')
      void refresh()
      return
    }
    takeBack()
    void notification('error')
    const gate = refusedGate(error, 'join_party')
    if (gate) {
      void gates.refresh(true)
      gateFeature.value = gate
    } else toast.show(friendlyError(error, 'Failed to send join request'), 'error')
  }

  return { requestJoin }
}
