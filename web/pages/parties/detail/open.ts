import type { PartyId } from '#core/parties/api.ts'
import { partyOf } from '#core/parties/own-parties.ts'
import type { Party } from '#core/records/parties.ts'
import { state } from '../state.ts'

export function showParty(id: PartyId) {
  state.openParty = id
}
/** Opens the page of a party. What its list knows shows until the party itself is read. */
export function openPartyModal(party: Party) {
  const own = partyOf(party.party_id)
  own.recall(party)
  own.expire()
  showParty(party.party_id)
}
export function closePartyModal() {
  state.openParty = null
}
