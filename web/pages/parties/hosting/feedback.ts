import { reactive } from 'vue'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { relationTo } from '#core/parties/relation.ts'
import type { Party } from '#core/records/parties.ts'
import { storedToken } from '#web/session/tokens.ts'
import { isPartyInPast } from '../party/format.ts'
import { state } from '../state.ts'
import { fetchFeedbackStatus } from './api.ts'

/** The parties that somebody has rated. One that isn't here may still have been rated. */
export const partyFeedbackSubmitted: Record<Party['party_id'], true | undefined> = reactive({})

/** Whether somebody was there and may say how it was. */
export const canRate = (party: Party): boolean => isPartyInPast(party) && relationTo(party) === 'approved'

async function checkFeedbackStatus(party: Party) {
  if (!canRate(party) || partyFeedbackSubmitted[party.party_id]) return
  if (await fetchFeedbackStatus(party.party_id)) partyFeedbackSubmitted[party.party_id] = true
}

/** For the party that somebody has opened. */
export const checkSinglePartyFeedbackStatus = (party: Party) =>
  storedToken() ? checkFeedbackStatus(party).catch(() => {}) : Promise.resolve()

/** For all the parties where somebody was, one after the other. */
export async function loadPartyFeedbackStatus() {
  if (!storedToken()) return
  try {
    for (const party of state.partyMap.myParties.invited_parties)
      await checkFeedbackStatus(party).catch(error => {
        // Another party may still tell.
        if (!(error as ApiErrorShape).status) throw error
      })
  } catch (error) {
    console.warn('Which parties were rated is unknown:', error)
  }
}

export const openPartyFeedbackModal = ({ party_id, party_title, host_nickname }: Party) =>
  window.PartyFeedbackModal?.open({
    partyId: party_id,
    partyTitle: party_title,
    hostNickname: host_nickname || 'the host',
    onSubmitted() {
      partyFeedbackSubmitted[party_id] = true
    },
  })
