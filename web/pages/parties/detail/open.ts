import { requestStatusOf } from '#core/parties/relation.ts'
import type { Party } from '#core/records/parties.ts'
import { state } from '../state.ts'

/** Opens the page of a party. `party` may be the very record of a list: what is done on its page shows there, too. */
export function openPartyModal(party: Party) {
  // Some lists know it by its other name only.
  party.join_request_status ||= requestStatusOf(party)
  state.selectedParty = party
}

export function closePartyModal() {
  state.selectedParty = null
}
