/*
 * Wraps the service's calls for hosted parties, so that readers of lists and of the feedback
 * status get plain values instead of raw replies. A null or incomplete reply becomes empty lists
 * or false, while a failure of `ask` is not caught and reaches the caller.
 */
import { readParties } from '#core/parties/read-party.ts'
import type { MyPartiesReply, Party, PartyBroadcastReply, PartyJoinRequest } from '#core/records/parties.ts'
import { segment } from '#core/text/segment.ts'
import { ask } from '../ask.ts'

type PartyId = Party['party_id']

export async function fetchMyParties(): Promise<Required<MyPartiesReply>> {
  const reply = await ask<MyPartiesReply | null>('GET', '/api/party/my-parties')
  return {
    hosted_parties: readParties(reply?.hosted_parties),
    invited_parties: readParties(reply?.invited_parties),
  }
}

export async function fetchRequests(id: PartyId): Promise<PartyJoinRequest[]> {
  const reply = await ask<{ requests?: PartyJoinRequest[] } | null>(
    'GET',
    `/api/party/requests/${segment(id)}`,
  )
  // Holes in the list are dropped as well: `[null, request]` gives one entry, and a reply whose
  // `requests` is no array gives none.
  return Array.isArray(reply?.requests) ? reply.requests.filter(Boolean) : []
}
export const answerRequest = (request_id: PartyJoinRequest['request_id'], answer: 'approve' | 'decline') =>
  ask('PUT', `/api/party/${answer}`, { request_id })

export const deleteParty = (id: PartyId) => ask('DELETE', `/api/party/delete?party_id=${segment(id)}`)
export const broadcast = (party_id: PartyId, message: string) =>
  ask<PartyBroadcastReply | null>('POST', '/api/party/broadcast', { party_id, message })

export const fetchFeedbackStatus = async (id: PartyId): Promise<boolean> =>
  (await ask<{ submitted?: boolean } | null>('GET', `/api/feedback/party/${segment(id)}/status`))
    ?.submitted === true
