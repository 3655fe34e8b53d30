import { readParties } from '#core/parties/read-party.ts'
import type { MyPartiesReply } from '#core/records/parties.ts'
import { storedToken } from '#web/session/tokens.ts'
import { ask } from '../ask.ts'
import { state } from '../state.ts'

/** The parties that somebody hosts, and those they go to. */
export async function loadMyParties() {
  if (!storedToken()) return
  state.partyMap.myPartiesFailed = false
  try {
    const reply = await ask<MyPartiesReply | null>('GET', '/api/party/my-parties')
    state.partyMap.myParties = {
      hosted_parties: readParties(reply?.hosted_parties),
      invited_parties: readParties(reply?.invited_parties),
    }
  } catch (error) {
    state.partyMap.myPartiesFailed = true
    console.error('Error loading own parties:', error)
  }
}
