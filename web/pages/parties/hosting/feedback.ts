import { mine, ratingOf } from '#core/parties/own-parties.ts'
import { relationTo } from '#core/parties/relation.ts'
import type { Party } from '#core/records/parties.ts'
import { isPartyInPast } from '../party/format.ts'

/** Whether somebody was there and may say how it was. */
export const canRate = (party: Party): boolean => isPartyInPast(party) && relationTo(party) === 'approved'
/** One whose rating nobody knows of may still have been rated. */
export const isRated = ({ party_id }: Party) => ratingOf(party_id).value.value === true

/** For all the parties where somebody was, one after the other. */
export async function loadPartyFeedbackStatus() {
  for (const party of mine.value.value?.joined ?? [])
    if (canRate(party) && !isRated(party)) await ratingOf(party.party_id).refresh()
}

export const openPartyFeedbackModal = ({ party_id, party_title, host_nickname }: Party) =>
  window.PartyFeedbackModal?.open({
    partyId: party_id,
    partyTitle: party_title,
    hostNickname: host_nickname || 'the host',
    onSubmitted: () => ratingOf(party_id).become(true),
  })
