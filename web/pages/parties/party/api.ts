import { readParty } from '#core/parties/read-party.ts'
import type { Party } from '#core/records/parties.ts'
import { ask } from '../ask.ts'

/** The whole record, which lists leave out parts of. Nothing where the reply holds none. */
export const fetchParty = async (party_id: Party['party_id']): Promise<Party | null> =>
  readParty(await ask('POST', '/api/party/details', { party_id }))
