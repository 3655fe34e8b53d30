import type { Party } from '#core/records/parties.ts'
import { state } from '../state.ts'

export function openPartyModal(party: Party) {
  state.selectedParty = party
}

export function closePartyModal() {
  state.selectedParty = null
}
