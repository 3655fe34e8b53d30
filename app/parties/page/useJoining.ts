/*
 * Sends a join request unless the feature is known to be closed, in which case `gate` is set and
 * nothing goes out. A refusal by the server can set the same `gate`, so a screen has one value to
 * watch.
 */
import { ref } from 'vue'
import type { PartyId } from '#core/parties/api.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import type { PartyRequestStatus } from '#core/records/parties.ts'
import { joining } from '#ui/parties/under-way.ts'
import { purse } from '../../gifts/wallet.ts'
import { useHaptics } from '../../native/haptics.ts'
import { refusedGate, useFeatureGates } from '../../trust/useFeatureGates.ts'
import { askToJoin } from '../own-parties.ts'
import { useSay } from './say.ts'

/** Asking to join a party, from its page or its card. `gate` is the closed feature that the person is told about. */
export function useJoining(gate = ref<GatedFeature | null>(null)) {
  const { tap, notification } = useHaptics()
  const { say, sayFailed } = useSay()
  const gates = useFeatureGates()

  async function send(id: PartyId, told: (status: PartyRequestStatus) => string) {
    void tap()
    try {
      const { status, gift_sent } = await askToJoin(id)
      if (gift_sent) void purse.value.read()
      void notification('success')
      say(told(status), 'success')
    } catch (error) {
      void notification('error')
      // Overwrites any earlier gate. When the error is no closed feature, the value is falsy and
      // the failure is told in words instead.
      gate.value = refusedGate(error, 'join_party')
      if (gate.value) void gates.refresh(true)
      else sayFailed(error, 'Failed to send join request')
    }
  }
  return {
    gate,
    async join(id: PartyId, told: (status: PartyRequestStatus) => string = () => 'Join request sent!') {
      // Until the gates are loaded, the request goes out anyway and the answer to it decides.
      if (gates.loaded.value && !gates.canJoinParty.value) gate.value = 'join_party'
      else await joining.run(id, () => send(id, told))
    },
  }
}
