import type { Party, PartyRequestStatus } from '../records/parties.ts'

/** What somebody is to a party: its host, a guest ("approved"), or whatever became of their request. */
export type PartyRelation = 'host' | PartyRequestStatus

type Related = Pick<
  Partial<Party>,
  'is_host' | 'is_approved_guest' | 'user_request_status' | 'join_request_status'
>

/** Where the caller's request stands. Some lists have it under the second name. */
export const requestStatusOf = (party: Related): PartyRequestStatus | null =>
  party.user_request_status || party.join_request_status || null

/**
 * `known` is what the screen knew before, and counts only for records that say nothing of a request. One that says
 * `null` knows that there is none (any more).
 */
export function relationTo(party: Related, known: PartyRelation | null = null): PartyRelation | null {
  if (party.is_host) return 'host'
  if (party.is_approved_guest) return 'approved'
  const { user_request_status: status = party.join_request_status } = party
  return status === undefined ? known : status || null
}
